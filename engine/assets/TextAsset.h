#pragma once

#include "engine/assets/Asset.h"

namespace Engine {

/// A file of the content as it stands.
class TextAsset : public Asset {
 public:
  const std::string& GetText() const { return _text; }

 protected:
  void Decode(std::string bytes) override { _text = std::move(bytes); }

 private:
  std::string _text;

  FIELDS(Asset)
};

}  // namespace Engine
