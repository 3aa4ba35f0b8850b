/*
 * Stands in for a real phone by answering undefined methods with the caller's blank, or with a new
 * service where one is wanted. Preferences are kept by name in collections that can be shared with
 * a later phone.
 */
#include "native/SilentPhone.h"

#include "engine/json/Json.h"

namespace Native {

SilentPhone::SilentPhone(Engine::Shared<Collections> collections)
    : Phone([this](std::string_view method, const Value& blank) { return AnswerBlank(method, blank); }),
      _collections(collections) {
  GetActivity()->DefineConstant("getStoreGroup", "googleplay");

  Service& preferences = ProvideClass(PreferencesClass);
  // Indexing creates a missing collection, so an unknown name loads as an empty one.
  preferences.Define("loadPreferences", [this](const Text& name) { return Text(ToJson((*_collections)[*name])); });
  preferences.Define("set", [this](const Text& name, const Text& key, const Text& value) {
    (*_collections)[*name].Set(*key, *value);
  });
  preferences.Define("remove", [this](const Text& name, const Text& key) { (*_collections)[*name].Remove(*key); });
  preferences.Define("clear", [this](const Text& name) { (*_collections)[*name].Clear(); });
}

Value SilentPhone::AnswerBlank(std::string_view method, const Value& blank) {
  if (!std::holds_alternative<Shared<Service>>(blank)) return blank;
  // Creates the service only once, so that repeated calls get the same one and keep what was
  // defined on it.
  Provide(std::string(method));
  return GetClass(method);
}

}  // namespace Native
