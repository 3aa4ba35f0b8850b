#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <exception>
#include <filesystem>
#include <memory>
#include <mutex>
#include <span>
#include <thread>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/video/VideoError.h"

namespace Engine {

struct VideoSettings {
  int Width = 0;  // even, like the height
  int Height = 0;
  int FramesPerSecond = 60;  // only a hint: every picture brings its time
  int VideoBitRate = 5'000'000;
  int SampleRate = 48000;
  int Channels = 2;
  int AudioBitRate = 64'000;
};

/// Writes an MP4 file (H.264 and AAC) on a thread of its own; nothing but Finish waits for it. Pictures and sound may
/// come from two threads, with their times in microseconds from the beginning. A file that isn't finished is removed.
class VideoEncoder {
 public:
  /// While so many pictures wait, further ones are left out.
  static constexpr int MostWaitingPictures = 6;

  VideoEncoder(std::filesystem::path file, const VideoSettings& settings);
  ~VideoEncoder();

  /// Of any size: it is scaled. Of another shape than the first, its middle is shown.
  void AddPicture(Pixels picture, int64_t time);
  /// Interleaved. A gap before it becomes silence.
  void AddSound(std::span<const float> samples, int64_t time);

  /// Throws the VideoError that has ended the writing, if there is one.
  void CheckHealth() const;
  /// Waits until the file is whole and closed, or throws. A film without any picture fails.
  void Finish();

 private:
  class Writer;
  struct Piece {
    int64_t Time = 0;
    Pixels Picture;
    std::vector<float> Sound;
  };

  void Add(Piece piece);
  bool Take(Piece& piece);
  void Write(const VideoSettings& settings);
  void Close();

  const std::filesystem::path _file;
  bool _isFinished = false;

  mutable std::mutex _mutex;  // for all below
  std::condition_variable _changed;
  std::deque<Piece> _waiting;
  bool _isClosed = false;
  std::exception_ptr _failure;

  std::thread _thread;
};

}  // namespace Engine
