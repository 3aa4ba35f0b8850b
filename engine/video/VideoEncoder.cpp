/*
 * Turns queued pictures and sound into an MP4 file on a thread of its own. Callers add pieces
 * under a mutex; the thread takes them in order and hands them to a Writer, which lives on that
 * thread alone and so needs no lock. An exception there ends the writing and is kept for
 * CheckHealth and Finish to rethrow. Close lets the thread empty the queue and then joins it.
 * Unless Finish has succeeded, the destructor deletes the file.
 */
#include "engine/video/VideoEncoder.h"

#include <algorithm>

#include "engine/math/Vector.h"
#include "engine/video/Ffmpeg.h"

namespace Engine {

/// The file and its two encoders, on the writing thread.
class VideoEncoder::Writer {
 public:
  // The order matters: both tracks must exist before the header is written, and the output is
  // created only once the encoders have opened. The prefix keeps a colon in the path from being
  // read as a protocol.
  Writer(const std::filesystem::path& path, const VideoSettings& settings) {
    AVFormatContext* file = nullptr;
    Ffmpeg::Check(_av.avformat_alloc_output_context2(&file, nullptr, "mp4", nullptr), "begin an MP4 file");
    _file.reset(file);
    OpenPictures(settings);
    OpenSound(settings);
    Ffmpeg::Check(_av.avio_open(&file->pb, ("file:" + path.string()).c_str(), AVIO_FLAG_WRITE), "create the video");
    Ffmpeg::Check(_av.avformat_write_header(file, nullptr), "write the video");
  }

  void WritePicture(const Pixels& picture, int64_t time) {
    // The first picture stands from the beginning, and no two may share a time.
    AVFrame* frame = _pictures.Frame.get();
    // At 6000 ticks a second, 500,000 microseconds become tick 3000. Times of 1000 and 1100 both
    // give tick 6, so the second picture is dropped.
    const int64_t ticks = _lastPictureTicks < 0 ? 0 : time * TicksPerSecond / 1'000'000;
    if (ticks <= _lastPictureTicks) return;
    frame->pts = _lastPictureTicks = ticks;

    if (ticks == 0) _firstSize = {picture.Width, picture.Height};
    // Cuts out the largest middle part with the first picture's shape. After a first picture of
    // 1920 x 1080, one of 1080 x 1920 keeps its full width and 607 rows, from row 1262 down to row
    // 656.
    const int width = std::clamp(picture.Height * _firstSize.x / _firstSize.y, 1, picture.Width);
    const int height = std::clamp(picture.Width * _firstSize.y / _firstSize.x, 1, picture.Height);
    const int left = (picture.Width - width) / 2;
    // Rows are stored from the bottom up, so the scaler starts at the highest row of the part and
    // walks back through memory with a negative stride.
    const int top = (picture.Height + height) / 2 - 1;
    // The call either reuses the old scaler or frees it, so ownership has to be released to it
    // first.
    _scaler.reset(_av.sws_getCachedContext(_scaler.release(), width, height, AV_PIX_FMT_RGBA, frame->width,
                                           frame->height, AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!_scaler) throw VideoError("A picture can't be scaled to the video's size");
    // The encoder may still hold the buffer of the previous picture; this gets a new one in that
    // case.
    Ffmpeg::Check(_av.av_frame_make_writable(frame), "get room for a picture");
    const int rowBytes = picture.Width * 4;
    const uint8_t* const topRow[4] = {&picture.Bytes[top * rowBytes + left * 4]};
    const int strides[4] = {-rowBytes};
    _av.sws_scale(_scaler.get(), topRow, strides, 0, height, frame->data, frame->linesize);
    Encode(_pictures, frame);
  }

  void WriteSound(std::span<const float> samples, int64_t time) {
    // Fills a gap before these samples, but sound that comes early is simply appended. An
    // incomplete group of channels at the end is left out.
    FillWithSilenceUntil(time);
    const size_t channels = _sound.Encoder->ch_layout.nb_channels;
    for (size_t i = 0; i + channels <= samples.size(); i += channels) WriteSample(&samples[i]);
  }

  void Finish() {
    if (_lastPictureTicks < 0) throw VideoError("The video has no picture");
    // Sound is made to last until the last picture, then silence completes the frame, as
    // WriteSample encodes only full ones. A last picture at tick 6000 needs 48,000 samples at 48
    // kHz; with frames of 1024, another 128 follow.
    FillWithSilenceUntil(_lastPictureTicks * 1'000'000 / TicksPerSecond);
    while (_sampleCount % _sound.Frame->nb_samples != 0) WriteSample(nullptr);
    // Both encoders must give up their last packets before the trailer, which completes the file's
    // index.
    Encode(_pictures, nullptr);
    Encode(_sound, nullptr);
    Ffmpeg::Check(_av.av_write_trailer(_file.get()), "finish the video");
    Ffmpeg::Check(_av.avio_closep(&_file->pb), "close the video");
  }

 private:
  // Common frame rates fall on whole ticks: a picture lasts 100 at 60 a second, 200 at 30 and 250
  // at 24.
  static constexpr int TicksPerSecond = 6000;

  struct Track {
    Ffmpeg::Owned<AVCodecContext> Encoder;
    Ffmpeg::Owned<AVFrame> Frame{Ffmpeg::Get().av_frame_alloc()};
    AVStream* Stream = nullptr;
  };

  AVCodecContext& MakeEncoder(Track& track, AVCodecID id) {
    const AVCodec* codec = _av.avcodec_find_encoder(id);
    if (!codec) throw VideoError("FFmpeg lacks an encoder for H.264 or AAC");
    track.Encoder.reset(_av.avcodec_alloc_context3(codec));
    // MP4 keeps the codec's parameters in the file's header, not in the stream. The flag has to be
    // set before the encoder opens.
    track.Encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    return *track.Encoder;
  }

  // Call it when the encoder is fully set up, since opening fixes the settings that are then
  // copied to the stream. It takes over the options and frees them before Check can throw.
  void Open(Track& track, AVDictionary* options) {
    const int opened = _av.avcodec_open2(track.Encoder.get(), nullptr, &options);
    _av.av_dict_free(&options);
    Ffmpeg::Check(opened, "open an encoder");
    track.Stream = _av.avformat_new_stream(_file.get(), nullptr);
    track.Stream->time_base = track.Encoder->time_base;
    Ffmpeg::Check(_av.avcodec_parameters_from_context(track.Stream->codecpar, track.Encoder.get()), "add a track");
  }

  void OpenPictures(const VideoSettings& settings) {
    AVCodecContext& encoder = MakeEncoder(_pictures, AV_CODEC_ID_H264);
    AVFrame& frame = *_pictures.Frame;
    frame.width = encoder.width = settings.Width;
    frame.height = encoder.height = settings.Height;
    frame.format = encoder.pix_fmt = AV_PIX_FMT_YUV420P;
    encoder.colorspace = AVCOL_SPC_SMPTE170M;  // the scaler's
    encoder.time_base = {1, TicksPerSecond};
    encoder.framerate = {settings.FramesPerSecond, 1};
    encoder.bit_rate = settings.VideoBitRate;
    encoder.thread_count = 1;  // the other cores draw the game

    AVDictionary* options = nullptr;
    _av.av_dict_set(&options, "preset", "superfast", 0);
    _av.av_dict_set(&options, "tune", "zerolatency", 0);
    Open(_pictures, options);
    Ffmpeg::Check(_av.av_frame_get_buffer(&frame, 0), "get room for a picture");
  }

  void OpenSound(const VideoSettings& settings) {
    AVCodecContext& encoder = MakeEncoder(_sound, AV_CODEC_ID_AAC);
    AVFrame& frame = *_sound.Frame;
    _av.av_channel_layout_default(&encoder.ch_layout, settings.Channels);
    _av.av_channel_layout_default(&frame.ch_layout, settings.Channels);
    frame.format = encoder.sample_fmt = AV_SAMPLE_FMT_FLTP;
    frame.sample_rate = encoder.sample_rate = settings.SampleRate;
    encoder.time_base = {1, settings.SampleRate};
    encoder.bit_rate = settings.AudioBitRate;

    Open(_sound, nullptr);
    // The encoder knows its frame size only once it is open, so the sound's buffer can't be made
    // earlier.
    frame.nb_samples = encoder.frame_size;
    Ffmpeg::Check(_av.av_frame_get_buffer(&frame, 0), "get room for sound");
  }

  // Counts samples of one channel from the beginning: 500,000 microseconds at 48 kHz ask for
  // 24,000. Does nothing when that many are written already.
  void FillWithSilenceUntil(int64_t time) {
    while (_sampleCount < time * _sound.Encoder->sample_rate / 1'000'000) WriteSample(nullptr);
  }

  /// One of each channel; none is silence.
  void WriteSample(const float* channels) {
    AVFrame* frame = _sound.Frame.get();
    const int place = _sampleCount % frame->nb_samples;
    // A new frame begins here, and the encoder may still hold the last one's buffer. The time base
    // is one sample, so the count serves as the timestamp.
    if (place == 0) {
      Ffmpeg::Check(_av.av_frame_make_writable(frame), "get room for sound");
      frame->pts = _sampleCount;
    }
    for (int channel = 0; channel < frame->ch_layout.nb_channels; ++channel)
      reinterpret_cast<float*>(frame->data[channel])[place] = channels ? channels[channel] : 0;
    ++_sampleCount;
    if (place + 1 == frame->nb_samples) Encode(_sound, frame);
  }

  /// Without a frame the encoder gives up what it still holds.
  void Encode(Track& track, const AVFrame* frame) {
    // Every send is followed by taking packets until the encoder wants more input or has ended, so
    // the next send finds room.
    Ffmpeg::Check(_av.avcodec_send_frame(track.Encoder.get(), frame), "encode the video");
    for (;;) {
      const int received = _av.avcodec_receive_packet(track.Encoder.get(), _packet.get());
      if (received == AVERROR(EAGAIN) || received == AVERROR_EOF) return;
      Ffmpeg::Check(received, "encode the video");
      // Without a length the last picture would be cut off.
      if (_packet->duration == 0) _packet->duration = 1;
      // Writing the header may have given the stream another time base than the encoder's.
      _av.av_packet_rescale_ts(_packet.get(), track.Encoder->time_base, track.Stream->time_base);
      _packet->stream_index = track.Stream->index;
      // This takes over the packet's data and leaves it blank, so the same packet can be filled
      // again.
      Ffmpeg::Check(_av.av_interleaved_write_frame(_file.get(), _packet.get()), "write the video");
    }
  }

  // Must stay the first member, because the initializer of _packet already uses it.
  const Ffmpeg& _av = Ffmpeg::Get();
  Ffmpeg::Owned<AVFormatContext> _file;
  Ffmpeg::Owned<AVPacket> _packet{_av.av_packet_alloc()};
  Ffmpeg::Owned<SwsContext> _scaler;
  Track _pictures;
  Track _sound;
  Vector2Int _firstSize{1, 1};
  int64_t _lastPictureTicks = -1;
  int64_t _sampleCount = 0;
};

// The thread uses the mutex, the queue and the path at once, so _thread has to remain the last
// member. It gets its own copy of the settings.
VideoEncoder::VideoEncoder(std::filesystem::path file, const VideoSettings& settings)
    : _file(std::move(file)), _thread([this, settings] { Write(settings); }) {}

VideoEncoder::~VideoEncoder() {
  Close();
  std::error_code ignored;
  if (!_isFinished) std::filesystem::remove(_file, ignored);
}

void VideoEncoder::AddPicture(Pixels picture, int64_t time) {
  // A piece without picture bytes counts as sound, so an empty picture must not get into the
  // queue.
  if (!picture.Bytes.empty()) Add({time, std::move(picture), {}});
}

void VideoEncoder::AddSound(std::span<const float> samples, int64_t time) {
  Add({time, {}, {samples.begin(), samples.end()}});
}

void VideoEncoder::CheckHealth() const {
  const std::lock_guard lock(_mutex);
  if (_failure) std::rethrow_exception(_failure);
}

// Close joins the thread first, so CheckHealth sees the final outcome. If it throws, the file
// still counts as unfinished.
void VideoEncoder::Finish() {
  Close();
  CheckHealth();
  _isFinished = true;
}

void VideoEncoder::Add(Piece piece) {
  const auto isPicture = [](const Piece& other) { return !other.Picture.Bytes.empty(); };
  const std::lock_guard lock(_mutex);
  if (_isClosed || _failure) return;
  // Only pictures are limited: a seventh is dropped while six wait, but sound is always queued.
  if (isPicture(piece) && std::ranges::count_if(_waiting, isPicture) >= MostWaitingPictures) return;
  _waiting.push_back(std::move(piece));
  _changed.notify_one();
}

// Sleeps until there is a piece or the queue is closed. It returns false only when the queue is
// both closed and empty, so that what was added before Close is still written.
bool VideoEncoder::Take(Piece& piece) {
  std::unique_lock lock(_mutex);
  _changed.wait(lock, [this] { return _isClosed || !_waiting.empty(); });
  if (_waiting.empty()) return false;
  piece = std::move(_waiting.front());
  _waiting.pop_front();
  return true;
}

// No exception may leave a thread's function, as that would end the program. The Writer is already
// destroyed when the failure is stored, and from then on Add ignores new pieces.
void VideoEncoder::Write(const VideoSettings& settings) {
  try {
    Writer writer(_file, settings);
    for (Piece piece; Take(piece);) {
      if (piece.Picture.Bytes.empty()) {
        writer.WriteSound(piece.Sound, piece.Time);
      } else {
        writer.WritePicture(piece.Picture, piece.Time);
      }
    }
    writer.Finish();
  } catch (...) {
    const std::lock_guard lock(_mutex);
    _failure = std::current_exception();
  }
}

void VideoEncoder::Close() {
  {
    const std::lock_guard lock(_mutex);
    _isClosed = true;
    _changed.notify_one();
  }
  // The check lets the destructor call Close again after Finish.
  if (_thread.joinable()) _thread.join();
}

}  // namespace Engine
