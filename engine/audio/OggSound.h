#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "engine/audio/Sound.h"

namespace Engine {

/// An Ogg Vorbis file that is decoded a page at a time, when the mixer gets there. A short sound keeps its pages,
/// a long one only the latest few.
class OggSound : public Sound {
 public:
  /// Reads the headers and throws when they are damaged. Damage further in plays as silence and calls `onDamage`
  /// once, on the thread that mixes.
  OggSound(std::string file, std::function<void()> onDamage);
  ~OggSound() override;

  /// Throws ArgumentError unless the file can be played and is whole from its first byte to its last.
  static void CheckFile(const std::string& file);

  Page GetPage(int64_t frame) override;

 private:
  class Decoder;

  static constexpr int PageFrames = 2048;
  static constexpr int LongestKeptSeconds = 10;
  static constexpr size_t PagesKeptOfLongSound = 8;

  void DecodePage(size_t index, int frames);

  std::unique_ptr<Decoder> _decoder;  // none once all pages are kept
  std::function<void()> _onDamage;
  std::vector<std::vector<float>> _pages;  // empty where not decoded
  std::deque<size_t> _decodedPages;        // oldest first
};

}  // namespace Engine
