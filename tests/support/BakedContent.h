#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "tools/bake/Bake.h"

namespace Engine {
class Sprite;
}

namespace Testing {

/// A content folder of a test's own. For as long as it lives, what is baked from it is the shipped content.
class BakedContent {
 public:
  /// By their paths below the content folder.
  using Files = std::map<std::string, std::string>;

  /// Bakes at once.
  explicit BakedContent(const Files& files);
  ~BakedContent();

  /// Adds or replaces files, and bakes.
  Bake::Report Change(const Files& files);

  /// Gives a baked asset other bytes, such as the bake would refuse.
  void ReplaceBytes(const std::string& bundle, const std::string& path, const std::string& bytes) const;

  const Bake::Folders& GetFolders() const { return _folders; }
  std::filesystem::path GetBundlePath(const std::string& bundle) const;

  /// An SVG file that is one colour all over.
  static std::string PlainPicture(int width, int height, const std::string& color, const std::string& attributes = "");

 private:
  Bake::Folders _folders;
};

/// An asset with one field of each kind that the bake and the loaders treat apart.
class Postcard : public Engine::Asset {
 public:
  MEMBER_ENUM(Season, Summer, Winter);

  std::string Greeting;
  Season When = Season::Summer;
  Engine::Ref<Engine::Sprite> Picture;
  Engine::Ref<Postcard> Answer;
  Engine::AssetReference Later;
  Engine::DlcReference Download;

  std::string GreetingOfAnswerWhenLoaded;

  void Loaded() override { GreetingOfAnswerWhenLoaded += Answer ? Answer->Greeting : "none"; }

  FIELDS(Engine::Asset, Greeting, When, Picture, Answer, Later, Download)
};

}  // namespace Testing
