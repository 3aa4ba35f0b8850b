#pragma once

#include <cstddef>
#include <string_view>
#include <typeinfo>

namespace Engine {

class ContentReader;
class JsonValue;
class Record;
class Relinker;

/// What can be done with an authored value whose C++ type is known only at run time.
struct FieldType {
  const std::type_info& Id;
  void (*Read)(void* value, const JsonValue& json, ContentReader& reader);
  void (*Copy)(void* to, const void* from, const Relinker& relinker);
};

/// One authored field of a class.
struct Field {
  std::string_view Name;
  std::ptrdiff_t Offset;  // in bytes, from the Record
  const FieldType* Type;

  void* In(Record& record) const { return reinterpret_cast<char*>(&record) + Offset; }
  const void* In(const Record& record) const { return reinterpret_cast<const char*>(&record) + Offset; }

  /// Null when the field is of another type.
  template <class T>
  T* As(Record& record) const {
    return Type->Id == typeid(T) ? static_cast<T*>(In(record)) : nullptr;
  }
};

}  // namespace Engine
