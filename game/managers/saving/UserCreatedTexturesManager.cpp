/*
 * Stores pictures as files in one folder, each named by a hash of its bytes, so equal pictures
 * share one file. Save writes and Load reads back by name, and a name must have the right form
 * before a path is made of it for reading or deleting. TryTrim makes room by age, but spares what
 * the saved world names and what a living Hold has entered in the multiset below.
 */
#include "game/managers/saving/UserCreatedTexturesManager.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/util/CryptoUtils.h"

namespace Corvane::World {
namespace {

/// Names come out of saved records, and must never lead out of the folder.
bool IsUserTextureName(std::string_view name) {
  // SHA-256 written in hex has 64 digits, here in lower case. A name with a slash or a dot, such
  // as "../x", fails, and so does an empty one.
  return name.size() == 64 && name.find_first_not_of("0123456789abcdef") == name.npos;
}

/// Once for each hold.
std::multiset<std::string> heldUserTextures;

List<Text> GetSavedUserTextures() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (!managers || !managers->GetPersistentDataManager()) return {};
  return managers->GetPersistentDataManager()->GetUserGeneratedTextureFiles();
}

}  // namespace

UserCreatedTexturesManager::Hold::Hold(Text fileName) : _fileName(*fileName) { heldUserTextures.insert(_fileName); }

// Erases one entry through its iterator. Erasing by value would end every other hold on the same
// picture too.
UserCreatedTexturesManager::Hold::~Hold() { heldUserTextures.erase(heldUserTextures.find(_fileName)); }

std::filesystem::path UserCreatedTexturesManager::GetBasePath() { return Paths::GetPersistent() / "ManagedFiles"; }

Text UserCreatedTexturesManager::ComputeHashString(std::string_view data) {
  return data.empty() ? Text() : Text(CryptoUtils::ComputeSha256(data));
}

Text UserCreatedTexturesManager::Save(std::string_view data) {
  const Text name = ComputeHashString(data);
  // An existing file of this name already has these bytes. Leaving it alone also keeps its time,
  // by which TryTrim sorts.
  if (name && !std::filesystem::exists(GetBasePath() / *name)) WriteFile(GetBasePath() / *name, data);
  return name;
}

std::optional<std::string> UserCreatedTexturesManager::Load(const Text& hash) {
  // OrEmpty comes first because the name may be absent; an empty one fails the check before it is
  // dereferenced.
  if (!IsUserTextureName(hash.OrEmpty()) || !std::filesystem::exists(GetBasePath() / *hash)) return std::nullopt;
  const std::filesystem::path path = GetBasePath() / *hash;
  if (std::filesystem::file_size(path) > MaxFileSize)
    throw FileError(Format("'{0}' is too large for a picture.", path.string()));
  return ReadFile(path);
}

List<Text> UserCreatedTexturesManager::GetAllFileNames() {
  std::error_code error;
  const std::filesystem::directory_iterator files(GetBasePath(), error);
  if (error) return nullptr;

  List<Text> names;
  for (const auto& entry : files) {
    const std::string name = entry.path().filename();
    if (IsUserTextureName(name) && entry.is_regular_file()) names.Add(name);
  }
  return names;
}

void UserCreatedTexturesManager::DeleteFiles(const List<Text>& fileNames) {
  if (!fileNames) return;
  for (const Text& name : fileNames) {
    if (IsUserTextureName(name.OrEmpty())) std::filesystem::remove(GetBasePath() / *name);
  }
}

void UserCreatedTexturesManager::TryTrim(int extraTrim) {
  List<Text> unused = GetAllFileNames();
  if (!unused || unused.Count() + extraTrim <= MaxUnusedFileCount) return;

  const List<Text> saved = GetSavedUserTextures();
  unused.RemoveAll([&](const Text& name) { return saved.Contains(name) || heldUserTextures.contains(*name); });

  // A file is written once, so the time of its last change is that of its making.
  std::vector<std::pair<std::filesystem::file_time_type, std::string>> files;
  for (const Text& name : unused) files.emplace_back(std::filesystem::last_write_time(GetBasePath() / *name), *name);
  std::ranges::sort(files);
  // With 230 unused files and 5 to come, 35 go and 195 stay. The surplus is capped at what there
  // is, and a negative one deletes nothing.
  const int surplus = std::min(unused.Count() + extraTrim - MaxUnusedFileCount, unused.Count());
  for (int i = 0; i < surplus; ++i) std::filesystem::remove(GetBasePath() / files[i].second);
}

void UserCreatedTexturesManager::TrySetupDirectory() { std::filesystem::create_directories(GetBasePath()); }

}  // namespace Corvane::World
