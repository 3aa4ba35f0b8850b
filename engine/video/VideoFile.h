#pragma once

#include <filesystem>
#include <memory>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/video/VideoError.h"

namespace Engine {

struct VideoSound {
  std::vector<float> Samples;  // interleaved
  int Channels = 2;
  int SampleRate = 0;
};

/// Reads an MP4 or WebM file, on any one thread at a time. Every failure is a VideoError.
class VideoFile {
 public:
  /// All of it at once, so it is for short films. Without samples when the file has no sound.
  static VideoSound ReadSound(const std::filesystem::path& file);

  explicit VideoFile(const std::filesystem::path& file);
  ~VideoFile();

  /// In seconds.
  double GetLength() const;
  /// The picture that is shown at that second. False, and the pixels stay, when it is the one of the last call. Going
  /// back reads on from the beginning.
  bool ReadPictureAt(double time, Pixels& picture);
  /// Of the picture that was read last, from 0.
  int GetPictureNumber() const { return _pictureNumber; }

 private:
  class Track;
  struct Pictures;

  std::unique_ptr<Pictures> _pictures;
  double _lastTime = 0;
  int _pictureNumber = -1;
};

}  // namespace Engine
