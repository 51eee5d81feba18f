// The renderer on OpenGL ES 2. Needs the window's context; src/platform/display/window.cpp makes both.
#pragma once
#include <functional>
#include <memory>

#include "platform/display/renderer.h"

namespace solvane {

// `makeCurrent` is called before the context is used: another client may have put its own in its place.
std::unique_ptr<Renderer> makeGlesRenderer(std::function<void()> makeCurrent);

}  // namespace solvane
