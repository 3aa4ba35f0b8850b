#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"

namespace Engine {

class Typeface;

/// A font file, for all sizes. What it lacks is taken from its fallback; a damaged font lacks everything.
class Font : public Asset {
 public:
  /// The font of every text that names none.
  static Ref<Font> GetDefault();

  /// Its own and those of its fallbacks, in the order in which they are asked.
  std::vector<std::shared_ptr<Typeface>> GetTypefaces() const;

  /// Saves memory: texts that are set from now on have no kerning, in this font and its fallbacks.
  void DropKerning();

 protected:
  void Decode(std::string bytes) override;
  bool UseStandIn() override { return true; }
  void Discard() override { _typeface.reset(); }

 private:
  Ref<Font> _fallback;

  std::shared_ptr<Typeface> _typeface;  // shared with the texts that are set in it

  FIELDS(Asset, _fallback)
};

}  // namespace Engine
