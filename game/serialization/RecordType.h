#pragma once

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Names.h"
#include "engine/json/Json.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A record that can be reached by its name or its type: for tools, tests and the custom data of analytics events.
/// Other game code calls ToJson and FromJson.
class RecordType {
 public:
  template <class... Records>
  static bool Register() {
    (All().emplace_back(typeid(Records), CanReadType<Records>(), &WriteOf<Records>, &WriteNewOf<Records>,
                        &RewriteOneOf<Records>),
     ...);
    return true;
  }

  static const std::vector<RecordType>& GetAll() { return All(); }
  /// By "SavedProp", or by "Enterprise::ConfigQ" where two share a name. Throws ArgumentError.
  static const RecordType& Find(std::string_view name);
  static const RecordType& Find(const std::type_info& type);

  RecordType(const std::type_info& type, bool canRead, std::string (*write)(const void*), std::string (*writeNew)(),
             void (*rewriteOne)(JsonReader&, JsonWriter&))
      : _type(&type), _canRead(canRead), _write(write), _writeNew(writeNew), _rewriteOne(rewriteOne) {}

  /// "World::SavedProp"
  std::string GetFullName() const;
  bool CanRead() const { return _canRead; }

  /// Of a record of exactly this type, or of none.
  std::string Write(const void* record) const { return record ? _write(record) : "null"; }
  std::string WriteNew() const { return _writeNew(); }
  /// Both read the text and write what came of it, and throw what reading throws.
  std::string Rewrite(std::string_view json) const;
  std::string RewriteArray(std::string_view json) const;

 private:
  static std::vector<RecordType>& All();
  bool IsNamed(std::string_view name) const;

  template <class T>
  static constexpr bool CanReadType() {
    if constexpr (requires { T::CanRead; }) return T::CanRead;
    return true;
  }

  template <class T>
  static std::string WriteOf(const void* record) {
    return ToJson(*static_cast<const T*>(record));
  }

  template <class T>
  static std::string WriteNewOf() {
    return ToJson(T());
  }

  template <class T>
  static void RewriteOneOf(JsonReader& reader, JsonWriter& writer) {
    if (reader.TryReadNull()) return writer.WriteNull();

    T record;
    JsonRecord<T>::Read(reader, record);
    JsonRecord<T>::Write(writer, record);
  }

  const std::type_info* _type;
  bool _canRead;
  std::string (*_write)(const void*);
  std::string (*_writeNew)();
  void (*_rewriteOne)(JsonReader&, JsonWriter&);
};

}  // namespace Corvane::Enterprise

/// In a .cpp beside the records: `RECORD_TYPES(SavedGame, SavedProp)`.
#define RECORD_TYPES(...) \
  static const bool JOIN(recordTypes, __COUNTER__) = ::Corvane::Enterprise::RecordType::Register<__VA_ARGS__>();
