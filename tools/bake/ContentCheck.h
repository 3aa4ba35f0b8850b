#pragma once

#include <deque>
#include <map>

#include "engine/assets/AssetReader.h"
#include "tools/bake/Downloads.h"
#include "tools/bake/Source.h"

namespace Bake {

/// Reads the fields of all assets as the game will, and notes what each refers to.
class ContentCheck : private Engine::AssetLookUp {
 public:
  ContentCheck(std::deque<Source>& sources, const Downloads& downloads);
  ~ContentCheck() override;

  /// Throws BakeError for the first thing that is wrong.
  void Run();

 private:
  struct Checked {
    Source* Written;
    Engine::Ref<Engine::Asset> Made;
  };

  Engine::Object* FindAsset(std::string_view path) override;
  Engine::Object* ReplaceMissing(std::string_view name, const Engine::Object::Test& isWanted) override;
  void CheckReference(std::string_view name, bool isDlc) override;
  void Read(Checked& asset);
  void CheckIds() const;
  void CheckScreens() const;
  void CheckDoors() const;
  void CheckSavedGames() const;

  const Downloads& _downloads;
  std::map<std::string, Checked, std::less<>> _assets;
  Source* _reading = nullptr;
  std::exception_ptr _firstFailure;  // of the innermost asset; those that refer to it fail with it
};

}  // namespace Bake
