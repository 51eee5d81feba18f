// What a phone may do with the graphics context of an app in the background.
#pragma once
#include <SDL_video.h>

namespace solvane {

// Puts an empty one in the place of the current one, as SDL does when the system has taken it.
inline void loseContext() {
    const SDL_GLContext lost = SDL_GL_GetCurrentContext();
    SDL_GL_CreateContext(SDL_GL_GetCurrentWindow());
    SDL_GL_DeleteContext(lost);
}

}  // namespace solvane
