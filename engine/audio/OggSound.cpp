/*
 * Decodes an Ogg Vorbis file from memory with vorbisfile, one page of 2048 frames at a time.
 * GetPage calls DecodePage for a page that is still empty, and DecodePage has the Decoder fill it.
 * The pages and the queue of decoded indices have no lock, so GetPage belongs to one thread.
 */
#include "engine/audio/OggSound.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/core/Errors.h"

namespace Engine {

/// The library's reader on a file in memory.
class OggSound::Decoder {
 public:
  explicit Decoder(std::string bytes) : _bytes(std::move(bytes)) {
    // The library keeps `this` for its callbacks, so a Decoder must not move. There is no close
    // callback, because `_bytes` belongs to the Decoder.
    if (ov_open_callbacks(this, &_file, nullptr, 0, {Read, Seek, nullptr, Tell}) != 0) {
      throw ArgumentError("Not an Ogg Vorbis file");
    }
  }

  ~Decoder() { ov_clear(&_file); }

  int64_t GetFrames() { return ov_pcm_total(&_file, 0); }
  const vorbis_info& GetInfo() { return *ov_info(&_file, 0); }

  /// Fills `samples` from a frame of the file's first stream on; false where the file is damaged.
  bool Decode(int64_t firstFrame, int frames, float* samples) {
    // Pages read in order follow on without a seek.
    if (ov_pcm_tell(&_file) != firstFrame && ov_pcm_seek(&_file, firstFrame) != 0) return false;

    const int channels = GetInfo().channels;
    while (frames > 0) {
      float** planes = nullptr;
      int stream = 0;
      const long count = ov_read_float(&_file, &planes, frames, &stream);
      // Zero is the end of the data, a negative count an error, and another stream could have a
      // different format.
      if (count <= 0 || stream != 0) return false;

      for (long frame = 0; frame < count; ++frame) {
        for (int channel = 0; channel < channels; ++channel) *samples++ = planes[channel][frame];
      }
      frames -= count;
    }
    return true;
  }

 private:
  static size_t Read(void* target, size_t size, size_t count, void* self) {
    auto& decoder = *static_cast<Decoder*>(self);
    // Like fread, this counts whole items, and gives fewer near the end.
    count = std::min(count, (decoder._bytes.size() - decoder._offset) / size);
    std::copy_n(decoder._bytes.begin() + decoder._offset, size * count, static_cast<char*>(target));
    decoder._offset += size * count;
    return count;
  }

  static int Seek(void* self, ogg_int64_t offset, int origin) {
    auto& decoder = *static_cast<Decoder*>(self);
    if (origin == SEEK_CUR) offset += decoder._offset;
    if (origin == SEEK_END) offset += decoder._bytes.size();
    if (offset < 0 || std::cmp_greater(offset, decoder._bytes.size())) return -1;

    decoder._offset = offset;
    return 0;
  }

  static long Tell(void* self) { return static_cast<Decoder*>(self)->_offset; }

  std::string _bytes;
  size_t _offset = 0;
  OggVorbis_File _file;
};

OggSound::OggSound(std::string file, std::function<void()> onDamage)
    : _decoder(std::make_unique<Decoder>(std::move(file))), _onDamage(std::move(onDamage)) {
  SetFormat(_decoder->GetFrames(), _decoder->GetInfo().channels, _decoder->GetInfo().rate);
  // Rounded up: 5000 frames make 3 pages, the last with 904.
  _pages.resize((GetFrames() + PageFrames - 1) / PageFrames);
}

// Defined here, where Decoder is complete, as its unique_ptr needs.
OggSound::~OggSound() = default;

void OggSound::CheckFile(const std::string& file) {
  const OggSound headers(file, nullptr);

  // The container's own pages each have a checksum, and the last one says that it is.
  ogg_sync_state reader;
  ogg_sync_init(&reader);
  std::memcpy(ogg_sync_buffer(&reader, file.size()), file.data(), file.size());
  ogg_sync_wrote(&reader, file.size());
  ogg_page page;
  bool hasEnded = false;
  while (!hasEnded && ogg_sync_pageout(&reader, &page) == 1) hasEnded = ogg_page_eos(&page);
  ogg_sync_clear(&reader);
  // A damaged stretch returns -1 and missing bytes 0, so either ends the loop before the last page
  // is seen.
  if (!hasEnded) throw ArgumentError("The sound is cut short or has a damaged stretch");
}

Sound::Page OggSound::GetPage(int64_t frame) {
  const size_t index = frame / PageFrames;
  const int64_t first = index * PageFrames;
  const int64_t end = std::min(first + PageFrames, GetFrames());
  if (_pages[index].empty()) DecodePage(index, end - first);

  return {_pages[index].data(), first, end};
}

void OggSound::DecodePage(size_t index, int frames) {
  std::vector<float>& page = _pages[index];
  const bool isLong = GetFrames() > LongestKeptSeconds * GetSampleRate();
  if (isLong && _decodedPages.size() == PagesKeptOfLongSound) {
    // The empty page takes the oldest buffer and leaves that entry empty, which marks it as not
    // decoded.
    page.swap(_pages[_decodedPages.front()]);
    _decodedPages.pop_front();
  }

  // The zeros remain wherever decoding stops early, which makes the silence of a damaged stretch.
  page.assign(frames * GetChannels(), 0);
  if (!_decoder->Decode(index * PageFrames, frames, page.data()) && _onDamage) std::exchange(_onDamage, nullptr)();

  _decodedPages.push_back(index);
  // A sound that drops pages has more than eight and lists at most eight, so its decoder stays.
  if (_decodedPages.size() == _pages.size()) _decoder.reset();
}

}  // namespace Engine
