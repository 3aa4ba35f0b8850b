#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/List.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The files of what the player has drawn, each named by the SHA-256 of its bytes. Errors of the disk are thrown.
class UserCreatedTexturesManager {
 public:
  static constexpr int MaxUnusedFileCount = 200;
  static constexpr uintmax_t MaxFileSize = 64 << 20;  // bytes, far above what the largest drawing takes

  /// While one lives, its file is in use, though the saved world may not name it yet. For whoever shows the picture.
  class Hold {
   public:
    explicit Hold(Text fileName);
    ~Hold();
    Hold(const Hold&) = delete;

   private:
    std::string _fileName;
  };

  static std::filesystem::path GetBasePath();

  /// Both answer the file's name; none for no bytes.
  static Text ComputeHashString(std::string_view data);
  static Text Save(std::string_view data);
  /// None when there is no such picture.
  static std::optional<std::string> Load(const Text& hash);

  /// Absent when there is no folder that can be read.
  static List<Text> GetAllFileNames();
  static void DeleteFiles(const List<Text>& fileNames);
  /// Before so many more files are written: deletes the oldest of those that neither the saved world names nor anybody
  /// holds, until few enough of these are left.
  static void TryTrim(int extraTrim);
  static void TrySetupDirectory();
};

}  // namespace Corvane::World
