#include "native/desktop/PreferenceFile.h"

#include <utility>

#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/device/Digest.h"
#include "engine/device/Files.h"
#include "engine/json/Json.h"

namespace Native {

PreferenceFile::PreferenceFile(std::filesystem::path path) : _path(std::move(path)) {
  Text unread;
  const FileState original = Load(_path, unread);
  if (original > FileState::Damaged) {
    CompareWithCopy(original);
    return;
  }

  const FileState copy = Load(CopyOf(_path), unread);
  const bool isCopyUsed = copy > FileState::Damaged;
  if (!isCopyUsed && unread) throw FileError(*unread);

  if (original == FileState::Damaged) KeepAside(_path);
  if (copy == FileState::Damaged) KeepAside(CopyOf(_path));
  if (isCopyUsed) {
    _hasChanges = true;
    Log::Warning(Format("{0} is damaged or missing; its copy is used.", _path.string()));
  } else if (original == FileState::Damaged || copy == FileState::Damaged) {
    Log::Error(Format("{0} is damaged and has no good copy; it is kept aside.", _path.string()));
  }
}

PreferenceFile::FileState PreferenceFile::Load(const std::filesystem::path& path, Text& unread) {
  std::error_code error;
  if (std::filesystem::status(path, error).type() == std::filesystem::file_type::not_found) return FileState::Missing;

  try {
    return Parse(ReadFile(path), _values);
  } catch (const FileError& failure) {
    if (!unread) unread = failure.what();
  } catch (const std::runtime_error&) {
  }
  return FileState::Damaged;
}

PreferenceFile::FileState PreferenceFile::Parse(std::string_view json, Values& values) {
  for (auto& [key, value] : FromJson<OrderedMap<std::string, std::string>>(json)) {
    values[key] = std::make_shared<const std::string>(std::move(value));
  }
  const auto digest = values.extract(DigestKey);
  if (!digest) return FileState::Undigested;
  return *digest.mapped() == ComputeDigest(values) ? FileState::Whole : FileState::Altered;
}

void PreferenceFile::CompareWithCopy(FileState original) try {
  const std::string json = ReadFile(CopyOf(_path));
  if (json == TryReadFile(_path)) return;

  Values ofCopy;
  const FileState copy = Parse(json, ofCopy);
  if (original == FileState::Whole && copy != FileState::Undigested) {
    _hasChanges = true;  // the copy was altered, or is older as a kill came before its turn: it is made anew
  } else if (original == FileState::Altered && copy == FileState::Whole) {
    KeepAside(_path);
    _values = std::move(ofCopy);
    _hasChanges = true;
    Log::Warning(Format("{0} was altered and is kept aside; its copy is used.", _path.string()));
  } else {
    std::erase_if(ofCopy, [this](const auto& entry) { return Get(entry.first) == Text(*entry.second); });
    _valuesOfCopy = std::move(ofCopy);
  }
} catch (const std::runtime_error&) {
  _hasChanges = true;  // a copy is made before it is needed
}

void PreferenceFile::KeepAside(const std::filesystem::path& path) {
  try {
    MoveAside(path);
  } catch (const FileError& error) {
    _isWritable = false;
    Log::Error(Format("Preferences will not be saved: {0}", error.what()));
  }
}

Text PreferenceFile::Get(const std::string& key) const {
  const auto found = _values.find(key);
  return found == _values.end() ? Text() : Text(*found->second);
}

Text PreferenceFile::GetFromCopy(const std::string& key) const {
  const auto found = _valuesOfCopy.find(key);
  return found == _valuesOfCopy.end() ? Text() : Text(*found->second);
}

void PreferenceFile::Set(const std::string& key, std::string value) {
  _hasChanges |= _valuesOfCopy.erase(key) > 0;
  std::shared_ptr<const std::string>& stored = _values[key];
  if (stored && *stored == value) return;
  stored = std::make_shared<const std::string>(std::move(value));
  _hasChanges = true;
}

void PreferenceFile::Remove(const std::string& key) {
  _hasChanges |= _values.erase(key) + _valuesOfCopy.erase(key) > 0;
}

void PreferenceFile::Clear() {
  _hasChanges |= !_values.empty() || !_valuesOfCopy.empty();
  _values.clear();
  _valuesOfCopy.clear();
}

std::string PreferenceFile::ToJson(const Values& values) {
  JsonWriter writer;
  writer.BeginObject();
  for (const auto& [key, value] : values) {
    writer.WriteKey(key);
    writer.WriteString(*value);
  }
  writer.EndObject();
  return writer.TakeText();
}

std::string PreferenceFile::ToFile(Values values) {
  auto digest = std::make_shared<const std::string>(ComputeDigest(values));
  values[DigestKey] = std::move(digest);
  return ToJson(values);
}

std::string PreferenceFile::ComputeDigest(const Values& values) {
  std::string digests;
  for (const auto& [key, value] : values) digests += Sha256(key) + Sha256(*value);
  return ToHex(Sha256(digests));
}

std::exception_ptr PreferenceFile::TryWrite(const std::filesystem::path& path, const Values& values,
                                            Values valuesOfCopy) try {
  std::string json = ToFile(values);
  WriteFile(path, json);
  if (!valuesOfCopy.empty()) {
    valuesOfCopy.insert(values.begin(), values.end());  // keeps what is there
    json = ToJson(valuesOfCopy);                        // with a digest it would pass for an older one
  }
  WriteFile(CopyOf(path), json);
  return nullptr;
} catch (...) {
  return std::current_exception();
}

bool PreferenceFile::IsAtRest() const {
  return !(_hasChanges && _isWritable) && (!_write.Work || _write.Work->IsFinished());
}

bool PreferenceFile::IsSaved() const {
  if (_hasChanges || _hasWriteFailed) return false;
  return !_write.Work || (_write.Work->IsFinished() && !*_write.Failure);
}

void PreferenceFile::BeginWrite() {
  if (_write.Work && !_write.Work->IsFinished()) return;
  EndWrite();
  if (!_isWritable || !std::exchange(_hasChanges, false)) return;

  // The failure is not left to the delivery, because a closing program delivers nothing.
  _write.Failure = std::make_shared<std::exception_ptr>();
  auto job = [path = _path, values = _values, ofCopy = _valuesOfCopy, failure = _write.Failure] {
    *failure = TryWrite(path, values, ofCopy);
  };
  _write.Work = Background::Run(std::move(job), [](std::exception_ptr) {});
}

void PreferenceFile::EndWrite() {
  if (!_write.Work) return;
  const Write write = std::exchange(_write, {});
  Background::FinishNow(write.Work);
  NoteOutcome(*write.Failure);
}

void PreferenceFile::WriteNow() {
  EndWrite();
  if (_isWritable && (std::exchange(_hasChanges, false) || _hasWriteFailed))
    NoteOutcome(TryWrite(_path, _values, _valuesOfCopy));
}

void PreferenceFile::NoteOutcome(std::exception_ptr failure) {
  const bool hadFailed = std::exchange(_hasWriteFailed, failure != nullptr);
  if (failure && !hadFailed) Log::Error("Preferences were not saved: " + Describe(failure).Message);
}

}  // namespace Native
