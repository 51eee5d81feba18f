// Ogg Vorbis, decoded for the mixer. Everything here may be used in any one thread at a time.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace solvane {

// What never changes of a sound; shared by all that play it. Always at the mixer's rate.
struct SoundData {
    int channels = 0;
    std::int64_t frames = 0;
    std::vector<std::int16_t> samples;  // a short sound whole …
    std::string file;                   // … a long one as it came

    static std::shared_ptr<const SoundData> decode(std::string file);  // none when it is damaged
};

// Reads a sound from its beginning to its end.
class SoundReader {
  public:
    static std::unique_ptr<SoundReader> open(std::shared_ptr<const SoundData> data);
    virtual ~SoundReader() = default;
    // Up to n frames, left and right in turn; 0 at the end.
    virtual int read(float* out, int n) = 0;
    virtual void rewind() = 0;
};

}  // namespace solvane
