/*
 * Keeps the game's named collections of preferences, each in a PreferenceFile of its own. Nearly
 * all of the game's calls name a collection, and Open(name) finds its file or makes it on first
 * use. The owner calls the other Open once to read in all that is stored, and then drives the
 * writing through BeginWrite and WriteNow.
 */
#include "native/desktop/DesktopPreferences.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "native/Phone.h"

namespace Native {

DesktopPreferences::DesktopPreferences(Phone& phone, std::filesystem::path folder) : _folder(std::move(folder)) {
  PendingFile::RemoveLeftovers(_folder);

  Service& store = phone.ProvideClass(Phone::PreferencesClass);
  store.Accept<Shared<Service>>("init");
  store.Define("loadPreferences", [this](const Text& name) { return Text(Open(name).ToJson()); });
  store.Define("getFromCopy", [this](const Text& name, const Text& key) { return Open(name).GetFromCopy(*key); });
  store.Define("set", [this](const Text& name, const Text& key, const Text& value) { Open(name).Set(*key, *value); });
  store.Define("remove", [this](const Text& name, const Text& key) { Open(name).Remove(*key); });
  store.Define("clear", [this](const Text& name) { Open(name).Clear(); });
}

void DesktopPreferences::Open() {
  if (!std::filesystem::exists(_folder)) return;
  for (const auto& entry : std::filesystem::directory_iterator(_folder)) {
    std::filesystem::path file = entry.path().filename();
    // From "world.json.copy" this makes "world.json", so a collection is found even if only its
    // copy is left. If both are there, the second Open meets the first one's entry.
    if (file.extension() == ".copy") file.replace_extension();
    if (file.extension() == ".json") Open(file.stem().string());
  }
}

PreferenceFile& DesktopPreferences::Open(const Text& name) {
  // The name becomes a file name, and a slash in it would point to another folder.
  if (name->empty() || std::ranges::any_of(*name, [](char letter) { return letter == '/' || letter == '\0'; })) {
    throw NativeError(Format("\"{0}\" can't name a collection of preferences.", name));
  }
  // An existing entry is left as it is. The reference stays valid when others are added, as a map
  // doesn't move its entries.
  return _files.try_emplace(*name, _folder / (*name + ".json")).first->second;
}

// True also when no collection is open, and the same holds for AreSaved.
bool DesktopPreferences::AreAtRest() const {
  return std::ranges::all_of(_files, [](const auto& entry) { return entry.second.IsAtRest(); });
}

bool DesktopPreferences::AreSaved() const {
  return std::ranges::all_of(_files, [](const auto& entry) { return entry.second.IsSaved(); });
}

void DesktopPreferences::BeginWrite() {
  for (auto& [name, file] : _files) file.BeginWrite();
}

void DesktopPreferences::WriteNow() {
  for (auto& [name, file] : _files) file.WriteNow();
}

}  // namespace Native
