/*
 * Decodes video files through FFmpeg, the pictures by time and the sound all at once as
 * interleaved stereo. A Track opens the file, picks the best stream of one kind and hands out its
 * frames in order; pictures and sound each use a Track of their own. Pictures are decoded one
 * ahead, which lets ReadPictureAt see when the shown one has to give way. A time before that of
 * the last call starts again from the beginning.
 */
#include "engine/video/VideoFile.h"

#include <algorithm>
#include <utility>

#include "engine/video/Ffmpeg.h"

namespace Engine {
namespace {

constexpr double LongestExpectedSound = 60;  // seconds

}  // namespace

/// The pictures or the sound of a file, frame after frame.
class VideoFile::Track {
 public:
  Track(const std::filesystem::path& path, AVMediaType kind) {
    // Videos are downloaded: no playlist among them may lead to other files or to the network.
    AVDictionary* options = nullptr;
    _av.av_dict_set(&options, "format_whitelist", "mp4,webm", 0);
    AVFormatContext* file = nullptr;
    const int opened = _av.avformat_open_input(&file, ("file:" + path.string()).c_str(), nullptr, &options);
    _av.av_dict_free(&options);
    Ffmpeg::Check(opened, "open the video");
    // Owned only from here on: when opening fails, FFmpeg has already freed the context itself.
    _file.reset(file);
    Ffmpeg::Check(_av.avformat_find_stream_info(file, nullptr), "read the video");

    const AVCodec* codec = nullptr;
    const int index = _av.av_find_best_stream(file, kind, -1, -1, &codec, 0);
    // Without such a stream _decoder stays null, which Read reports as the end.
    if (index < 0) return;
    _stream = file->streams[index];
    _decoder.reset(_av.avcodec_alloc_context3(codec));
    Ffmpeg::Check(_av.avcodec_parameters_to_context(_decoder.get(), _stream->codecpar), "set up the decoder");
    Ffmpeg::Check(_av.avcodec_open2(_decoder.get(), codec, nullptr), "open the decoder");
  }

  double GetLength() const { return std::max(static_cast<double>(_file->duration) / AV_TIME_BASE, 0.0); }
  // Timestamps count in the stream's own unit: 6000 at 1/12,000 of a second is 0.5 seconds.
  double GetTimeOf(const AVFrame& frame) const { return frame.best_effort_timestamp * av_q2d(_stream->time_base); }

  /// False at the end, and when the file has no such track.
  bool Read(AVFrame* frame) {
    while (_decoder) {
      const int received = _av.avcodec_receive_frame(_decoder.get(), frame);
      if (received == AVERROR_EOF) break;
      // The decoder asks for more input with EAGAIN. Any other error throws, so this returns true
      // for a decoded frame.
      if (received != AVERROR(EAGAIN)) return Ffmpeg::Check(received, "decode the video") == 0;
      FeedDecoder();
    }
    return false;
  }

  void Rewind() {
    Ffmpeg::Check(_av.av_seek_frame(_file.get(), _stream->index, 0, AVSEEK_FLAG_BACKWARD), "rewind the video");
    // Drops frames from before the jump and lets a decoder that has reached its end accept packets
    // again.
    _av.avcodec_flush_buffers(_decoder.get());
  }

 private:
  // Passes on the next packet of this stream and skips those of others. At the end of the file it
  // sends none, which makes the decoder give out its remaining frames and then report its end to
  // Read.
  void FeedDecoder() {
    int read = 0;
    do {
      _av.av_packet_unref(_packet.get());
      read = _av.av_read_frame(_file.get(), _packet.get());
    } while (read >= 0 && _packet->stream_index != _stream->index);

    if (read != AVERROR_EOF) Ffmpeg::Check(read, "read the video");
    Ffmpeg::Check(_av.avcodec_send_packet(_decoder.get(), read < 0 ? nullptr : _packet.get()), "decode the video");
  }

  const Ffmpeg& _av = Ffmpeg::Get();
  Ffmpeg::Owned<AVFormatContext> _file;
  Ffmpeg::Owned<AVCodecContext> _decoder;
  Ffmpeg::Owned<AVPacket> _packet{_av.av_packet_alloc()};
  AVStream* _stream = nullptr;
};

// The order of the members matters: the initializer of HasNext decodes the first picture, for
// which Source and Next must exist.
struct VideoFile::Pictures {
  explicit Pictures(const std::filesystem::path& file) : Source(file, AVMEDIA_TYPE_VIDEO) {}

  Track Source;
  Ffmpeg::Owned<AVFrame> Shown{Ffmpeg::Get().av_frame_alloc()};
  Ffmpeg::Owned<AVFrame> Next{Ffmpeg::Get().av_frame_alloc()};
  bool HasNext = Source.Read(Next.get());
  Ffmpeg::Owned<SwsContext> Scaler;
};

VideoSound VideoFile::ReadSound(const std::filesystem::path& file) {
  Track track(file, AVMEDIA_TYPE_AUDIO);
  const Ffmpeg::Owned<AVFrame> frame(Ffmpeg::Get().av_frame_alloc());
  VideoSound sound;
  while (track.Read(frame.get())) {
    // What AAC, Vorbis and Opus decode to.
    if (frame->format != AV_SAMPLE_FMT_FLTP) throw VideoError("The video's sound has an unknown form");
    sound.SampleRate = frame->sample_rate;
    const auto* left = reinterpret_cast<const float*>(frame->data[0]);
    // A single channel serves both sides, and channels beyond the second are ignored.
    const auto* right = frame->ch_layout.nb_channels > 1 ? reinterpret_cast<const float*>(frame->data[1]) : left;

    // At once, as growing would copy it time and again. A damaged file may claim any length.
    const double seconds = std::min(track.GetLength(), LongestExpectedSound);
    // Ten seconds at 48 kHz reserve 960,000 floats, two for each moment. Longer sound than the
    // limit still fits, as the vector grows.
    if (sound.Samples.empty()) sound.Samples.reserve(static_cast<size_t>(seconds * sound.SampleRate * 2));
    for (int i = 0; i < frame->nb_samples; ++i) {
      sound.Samples.push_back(left[i]);
      sound.Samples.push_back(right[i]);
    }
  }
  return sound;
}

VideoFile::VideoFile(const std::filesystem::path& file) : _pictures(std::make_unique<Pictures>(file)) {}

VideoFile::~VideoFile() = default;

double VideoFile::GetLength() const { return _pictures->Source.GetLength(); }

bool VideoFile::ReadPictureAt(double time, Pixels& picture) {
  auto& [source, shown, next, hasNext, scaler] = *_pictures;
  // Stores the new time while comparing it with the previous one.
  if (time < std::exchange(_lastTime, time)) {
    source.Rewind();
    hasNext = source.Read(next.get());
    _pictureNumber = -1;
  }

  const int numberBefore = _pictureNumber;
  // The first picture is taken whatever its time. With pictures at 0, 0.033 and 0.067 seconds, a
  // time of 0.05 ends at number 1, and the third waits in next. Those passed over are decoded but
  // not converted.
  while (hasNext && (_pictureNumber < 0 || source.GetTimeOf(*next) <= time)) {
    std::swap(shown, next);
    ++_pictureNumber;
    hasNext = source.Read(next.get());
  }
  // After a rewind the number before is -1, so even the same picture counts as new.
  if (_pictureNumber == numberBefore) return false;

  const int width = shown->width, height = shown->height;
  scaler.reset(Ffmpeg::Get().sws_getCachedContext(scaler.release(), width, height, AVPixelFormat(shown->format), width,
                                                  height, AV_PIX_FMT_RGBA, SWS_POINT, nullptr, nullptr, nullptr));
  if (!scaler) throw VideoError("The video's pictures have an unknown form");

  // The scaler writes past the end of rows whose width it doesn't like, so it gets room of its own.
  const int stride = FFALIGN(width, 16) * 4;
  std::vector<uint8_t> rows(size_t(stride) * (height + 1));
  uint8_t* const planes[4] = {rows.data()};
  const int strides[4] = {stride};
  Ffmpeg::Get().sws_scale(scaler.get(), shown->data, shown->linesize, 0, height, planes, strides);

  if (picture.Width != width || picture.Height != height || picture.Bytes.empty()) picture = Pixels(width, height);
  // Turns the picture over, since Pixels begin with the bottom row, and leaves out the padding of
  // each row.
  for (int y = 0; y < height; ++y)
    std::copy_n(&rows[size_t(stride) * (height - 1 - y)], width * 4, &picture.Bytes[size_t(width) * 4 * y]);
  return true;
}

}  // namespace Engine
