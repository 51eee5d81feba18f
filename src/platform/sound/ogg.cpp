/*
 * Decodes Ogg Vorbis from memory and hands it out as stereo floats. SoundData::decode either turns
 * a sound into 16-bit samples at the mixer's rate or, when it is long and has that rate already,
 * keeps the compressed bytes. SoundReader::open picks the reader to match: WholeReader copies from
 * the samples, StreamReader decodes as it goes. Both decoding paths use OggFile, which lets
 * vorbisfile read from a string as if it were a file.
 */
#include "platform/sound/ogg.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>

#include "platform/sound/sound.h"

namespace solvane {
namespace {

constexpr int longestWhole = 2 * Mixer::rate;  // frames; what is longer is decoded while it plays

// Refers to the string without copying it, so the string must outlive this object. It can't be
// copied either, because vorbisfile keeps its address for the callbacks.
class OggFile {
  public:
    explicit OggFile(const std::string& bytes) : bytes_(bytes) {
        // No close callback: the bytes belong to someone else.
        ov_callbacks calls{&read, &seek, nullptr, &tell};
        open_ = ov_open_callbacks(this, &file_, nullptr, 0, calls) == 0;
    }
    ~OggFile() {
        if (open_) ov_clear(&file_);
    }
    OggFile(const OggFile&) = delete;
    OggFile& operator=(const OggFile&) = delete;

    bool open() const { return open_; }
    int channels() { return ov_info(&file_, 0)->channels; }
    int rate() { return static_cast<int>(ov_info(&file_, 0)->rate); }
    std::int64_t frames() { return ov_pcm_total(&file_, -1); }
    void rewind() { ov_pcm_seek(&file_, 0); }

    // Points at up to n frames, one row for each of the first part's channels. 0 at the end; gaps of damaged files are
    // stepped over.
    int decode(float**& rows, int n) {
        // A negative result is a gap, and the next call goes on behind it. After 100 gaps in a row
        // the file counts as ended, so a broken one can't hold up the caller.
        for (int damaged = 0; damaged < 100; ++damaged) {
            int section = 0;
            long got = ov_read_float(&file_, &rows, n, &section);
            // Callers index the rows by the first part's channel count, so a part with another
            // count ends the sound.
            if (got > 0 && ov_info(&file_, section)->channels != channels()) return 0;  // files joined end to end
            if (got >= 0) return static_cast<int>(got);
        }
        return 0;
    }

  private:
    static std::size_t read(void* to, std::size_t size, std::size_t n, void* self) {
        auto& file = *static_cast<OggFile*>(self);
        // Cuts the request to what is left, so at the end of the string the result is 0, as with
        // fread.
        std::size_t bytes = std::min(size * n, file.bytes_.size() - file.at_);
        std::memcpy(to, file.bytes_.data() + file.at_, bytes);
        file.at_ += bytes;
        return size ? bytes / size : 0;
    }
    static int seek(void* self, ogg_int64_t offset, int whence) {
        auto& file = *static_cast<OggFile*>(self);
        auto size = static_cast<ogg_int64_t>(file.bytes_.size());
        ogg_int64_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? static_cast<ogg_int64_t>(file.at_) : size;
        // The place right behind the last byte is allowed: seeking to the end and asking tell() is
        // how vorbisfile learns the length.
        if (from + offset < 0 || from + offset > size) return -1;
        file.at_ = static_cast<std::size_t>(from + offset);
        return 0;
    }
    static long tell(void* self) { return static_cast<long>(static_cast<OggFile*>(self)->at_); }

    const std::string& bytes_;
    std::size_t at_ = 0;
    OggVorbis_File file_{};
    bool open_ = false;
};

// Straight lines between the samples: our own files need none of it.
std::vector<std::int16_t> toMixerRate(const std::vector<std::int16_t>& in, int channels, int rate) {
    std::size_t count = in.size() / channels;
    auto wanted = static_cast<std::size_t>(static_cast<double>(count) * Mixer::rate / rate);
    std::vector<std::int16_t> out(wanted * channels);
    for (std::size_t i = 0; i < wanted; ++i) {
        double place = static_cast<double>(i) * rate / Mixer::rate;
        // From half the mixer's rate, 100 frames become 200. Frame 3 lies at 1.5, midway between 1
        // and 2; frame 199 lies at 99.5, has nothing to its right and repeats frame 99. Needs at
        // least one frame, or count - 1 would wrap around.
        std::size_t left = std::min(static_cast<std::size_t>(place), count - 1), right = std::min(left + 1, count - 1);
        double share = place - static_cast<double>(left);
        for (int c = 0; c < channels; ++c) {
            out[i * channels + c] =
                static_cast<std::int16_t>(in[left * channels + c] * (1 - share) + in[right * channels + c] * share);
        }
    }
    return out;
}

class WholeReader : public SoundReader {
  public:
    explicit WholeReader(std::shared_ptr<const SoundData> data) : data_(std::move(data)) {}
    int read(float* out, int n) override {
        n = static_cast<int>(std::min<std::int64_t>(n, data_->frames - at_));
        const std::int16_t* in = data_->samples.data() + at_ * data_->channels;
        // Mono goes to both sides; of more than two channels the first two are heard.
        int right = data_->channels > 1 ? 1 : 0;
        for (int i = 0; i < n; ++i, in += data_->channels) {
            *out++ = static_cast<float>(in[0]) / 32768;
            *out++ = static_cast<float>(in[right]) / 32768;
        }
        at_ += n;
        return n;
    }
    void rewind() override { at_ = 0; }

  private:
    std::shared_ptr<const SoundData> data_;
    std::int64_t at_ = 0;
};

class StreamReader : public SoundReader {
  public:
    // Has a decoder of its own, so several readers can play the same data at different places.
    explicit StreamReader(std::shared_ptr<const SoundData> data) : data_(std::move(data)), file_(data_->file) {}
    int read(float* out, int n) override {
        float** rows = nullptr;
        int got = file_.open() ? file_.decode(rows, n) : 0;
        for (int i = 0; i < got; ++i) {
            *out++ = rows[0][i];
            *out++ = rows[data_->channels > 1 ? 1 : 0][i];
        }
        return got;
    }
    void rewind() override {
        if (file_.open()) file_.rewind();
    }

  private:
    // Must stand before file_, which refers to a string inside it: so it is set first and released
    // last.
    std::shared_ptr<const SoundData> data_;
    OggFile file_;
};

}  // namespace

std::shared_ptr<const SoundData> SoundData::decode(std::string bytes) {
    OggFile ogg(bytes);
    // The length is also negative when vorbisfile can't tell it.
    if (!ogg.open() || ogg.channels() < 1 || ogg.rate() < 1000 || ogg.frames() <= 0) return nullptr;
    auto data = std::make_shared<SoundData>();
    data->channels = ogg.channels();
    data->frames = ogg.frames();
    // StreamReader doesn't convert rates, so a long sound of another rate is decoded whole all the
    // same.
    if (ogg.rate() == Mixer::rate && data->frames > longestWhole) {
        // From here on ogg is merely closed, not read. samples stays empty, by which open() knows
        // a stream.
        data->file = std::move(bytes);
        return data;
    }
    data->samples.reserve(std::min<std::int64_t>(data->frames, longestWhole) * data->channels);
    float** rows = nullptr;
    while (int got = ogg.decode(rows, 4096)) {
        for (int i = 0; i < got; ++i) {
            for (int c = 0; c < data->channels; ++c) {
                // Decoded peaks may lie beyond full scale: 1.5 becomes 32767, where the bare cast
                // would overflow.
                data->samples.push_back(static_cast<std::int16_t>(std::clamp(rows[c][i], -1.0f, 1.0f) * 32767));
            }
        }
    }
    if (data->samples.empty()) return nullptr;
    if (ogg.rate() != Mixer::rate) data->samples = toMixerRate(data->samples, data->channels, ogg.rate());
    // Counts what was really decoded and converted, not what the file announced, so WholeReader
    // stays within the samples.
    data->frames = static_cast<std::int64_t>(data->samples.size()) / data->channels;
    return data;
}

std::unique_ptr<SoundReader> SoundReader::open(std::shared_ptr<const SoundData> data) {
    if (data->samples.empty()) return std::make_unique<StreamReader>(std::move(data));
    return std::make_unique<WholeReader>(std::move(data));
}

}  // namespace solvane
