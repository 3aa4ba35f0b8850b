/*
 * Bakes a test's files into bundles and makes them the shipped content until the object goes. The
 * constructor and Change share one path, which writes the files below the content folder and runs
 * the bake. ReplaceBytes goes round the bake and rewrites a finished bundle.
 */
#include "tests/support/BakedContent.h"

#include "engine/assets/Assets.h"
#include "engine/assets/BundleFile.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/graphics/Sprite.h"

namespace Testing {

using namespace Engine;

BakedContent::BakedContent(const Files& files) {
  const std::filesystem::path root = Paths::GetPersistent() / "baking";
  _folders = {root / "content", root / "shipped", root / "cache"};
  std::filesystem::create_directories(_folders.Content);
  Change(files);
  Paths::SetShipped(_folders.Output);
}

BakedContent::~BakedContent() { Paths::SetShipped(""); }

Bake::Report BakedContent::Change(const Files& files) {
  for (const auto& [path, text] : files) WriteFile(_folders.Content / path, text);
  const Bake::Report report = Bake::Run(_folders);
  // Assets loaded from the earlier bake could otherwise still be handed out.
  Assets::Reset();
  return report;
}

void BakedContent::ReplaceBytes(const std::string& bundle, const std::string& path, const std::string& bytes) const {
  const BundleFile file(GetBundlePath(bundle));
  std::vector<StoredAsset> assets;
  for (const BundleFile::Entry& entry : file.GetEntries()) {
    // Only the bytes at the path are swapped. A path that matches no entry swaps nothing and
    // raises no error here.
    assets.push_back({entry, entry.Path == path ? bytes : file.ReadBytes(entry)});
  }
  WriteFile(GetBundlePath(bundle), BundleFile::Compose(bundle, assets));
}

std::filesystem::path BakedContent::GetBundlePath(const std::string& bundle) const {
  return _folders.Output / BakedFolders::Bundles / bundle;
}

std::string BakedContent::PlainPicture(int width, int height, const std::string& color, const std::string& attributes) {
  return Format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}" {3}>)"
                R"(<rect width="{0}" height="{1}" fill="{2}"/></svg>)",
                width, height, color, attributes);
}

REGISTER(Postcard)

}  // namespace Testing
