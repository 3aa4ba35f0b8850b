#pragma once

#include <exception>
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "native/Value.h"

namespace Engine {
class BackgroundWork;
}

namespace Native {

/// One collection of texts, as a JSON object in a file with a copy beside it. A damaged file is moved aside, and the
/// copy serves; when that is bad too, the loss is reported and the collection starts empty. A digest of the texts lies
/// among them. Where it shows that the file was altered and its copy was not, the copy serves too. Without a digest,
/// only its owner sees that a text is damaged inside: so the copy keeps its own until the owner sets a new one.
class PreferenceFile {
 public:
  /// Throws FileError, and leaves both files alone, when neither serves but the disk wouldn't let one be read: that one
  /// may be whole.
  explicit PreferenceFile(std::filesystem::path path);
  PreferenceFile(const PreferenceFile&) = delete;
  PreferenceFile& operator=(const PreferenceFile&) = delete;
  ~PreferenceFile() { WriteNow(); }

  Text Get(const std::string& key) const;
  /// What the copy has there, if it differs.
  Text GetFromCopy(const std::string& key) const;
  std::string ToJson() const { return ToJson(_values); }

  // These change the memory only.
  void Set(const std::string& key, std::string value);
  void Remove(const std::string& key);
  void Clear();

  /// No change waits to be written, and no write is under way. The last may have failed.
  bool IsAtRest() const;
  /// All changes are on the disk.
  bool IsSaved() const;
  /// Has a worker write all changes as one, unless it is still busy with earlier ones.
  void BeginWrite();
  /// Returns when all changes are on the disk, or their failure is reported.
  void WriteNow();

 private:
  // The texts are shared with the write in progress, so that beginning one copies no saved world.
  using Values = std::map<std::string, std::shared_ptr<const std::string>>;

  struct Write {
    std::shared_ptr<BackgroundWork> Work;
    std::shared_ptr<std::exception_ptr> Failure;
  };

  enum class FileState { Missing, Damaged, Altered, Undigested, Whole };

  static constexpr const char* DigestKey = "#digest";

  static std::string ToJson(const Values& values);
  static std::string ToFile(Values values);
  static std::string ComputeDigest(const Values& values);
  static std::filesystem::path CopyOf(std::filesystem::path path) { return path += ".copy"; }
  /// On any thread. Answers its error, or none.
  static std::exception_ptr TryWrite(const std::filesystem::path& path, const Values& values, Values valuesOfCopy);
  /// Answers what the digest tells. Throws JsonError.
  static FileState Parse(std::string_view json, Values& values);

  /// When the disk refuses to have it read, `unread` gets the reason, unless it has one.
  FileState Load(const std::filesystem::path& path, Text& unread);
  void CompareWithCopy(FileState original);
  void KeepAside(const std::filesystem::path& path);
  void EndWrite();
  void NoteOutcome(std::exception_ptr failure);

  std::filesystem::path _path;
  Values _values;
  Values _valuesOfCopy;  // those that differ
  Write _write;
  bool _hasChanges = false;
  bool _hasWriteFailed = false;  // tried again with the next change, and by WriteNow
  bool _isWritable = true;       // false when a damaged file is still in the way
};

}  // namespace Native
