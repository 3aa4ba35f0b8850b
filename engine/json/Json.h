#pragma once

// Records, and values made of records, as JSON text and back. README.md tells the forms.

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/json/JsonError.h"
#include "engine/json/JsonForms.h"

namespace Engine {

/// What a record's `Members` is handed for reading. A pass over the members takes every key that follows in their
/// order, so what a JsonWriter wrote is read in one pass; any other key is sought in a pass of its own.
class JsonMemberReader {
 public:
  explicit JsonMemberReader(JsonReader& reader) : _reader(reader) {}

  template <class T>
  JsonMemberReader& operator()(std::string_view key, T& member) {
    if (Takes(key)) Read(member);
    return *this;
  }

  /// The value must be of the right kind, and is dropped.
  template <class T>
  JsonMemberReader& WriteOnly(std::string_view key, const T&) {
    T dropped{};
    return (*this)(key, dropped);
  }

  /// The dates that follow in this record are numbers.
  JsonMemberReader& BinaryDates() {
    _hasBinaryDates = true;
    return *this;
  }

  /// Between passes: skips the value that no member took, and goes to the next key. False at the object's end.
  bool NextKey() {
    if (_isSeeking) _reader.SkipUnknown();
    _isSeeking = _reader.NextMember();
    if (_isSeeking) _soughtKey = _reader.ReadRawKey();
    _hasBinaryDates = false;
    return _isSeeking;
  }

 private:
  bool Takes(std::string_view key) {
    if (!_isSeeking) return _reader.TryNextKey(key);
    _isSeeking = key != _soughtKey;
    return !_isSeeking;
  }

  template <class T>
  void Read(T& member) {
    ReadJson(_reader, member);
  }

  void Read(DateTime& time) {
    if (!_hasBinaryDates) return ReadJson(_reader, time);
    time = ReadJsonBinaryDate(_reader);
  }

  JsonReader& _reader;
  std::string_view _soughtKey;
  bool _isSeeking = false;
  bool _hasBinaryDates = false;
};

/// What a record's `Members` is handed for writing.
class JsonMemberWriter {
 public:
  explicit JsonMemberWriter(JsonWriter& writer) : _writer(writer) {}

  template <class T>
  JsonMemberWriter& operator()(std::string_view key, const T& member) {
    _writer.WriteRawKey(key);
    WriteJson(_writer, member);
    return *this;
  }

  JsonMemberWriter& operator()(std::string_view key, const DateTime& time) {
    return _hasBinaryDates ? (*this)(key, time.ToBinary()) : operator()<DateTime>(key, time);
  }

  template <class T>
  JsonMemberWriter& WriteOnly(std::string_view key, const T& value) {
    return (*this)(key, value);
  }

  JsonMemberWriter& BinaryDates() {
    _hasBinaryDates = true;
    return *this;
  }

 private:
  JsonWriter& _writer;
  bool _hasBinaryDates = false;
};

/// A type whose JSON form is its list of `Members`.
template <class T>
concept HasJsonMembers = requires(T& record, JsonMemberWriter& json) {
  record.Members(json);
};

template <class T>
void JsonRecord<T>::Read(JsonReader& reader, T& record) {
  if constexpr (requires { T::CanRead; }) {
    if (!T::CanRead) throw InvalidOperationError("generated serializer for IInterface does not support deserialize.");
  }

  reader.BeginObject();
  reader.ReadToEnd([&] {
    JsonMemberReader json(reader);
    do {
      record.Members(json);
    } while (json.NextKey());
  });
}

template <class T>
void JsonRecord<T>::Write(JsonWriter& writer, const T& record) {
  writer.BeginObject();
  JsonMemberWriter json(writer);
  const_cast<T&>(record).Members(json);  // one list serves both ways
  writer.EndObject();
}

// Reading replaces a value whole, or throws and leaves it as it was: of two equal keys nothing of the first remains,
// and a member whose value is of another kind keeps its default.

template <HasJsonMembers T>
void ReadJson(JsonReader& reader, T& record) {
  T read;
  JsonRecord<T>::Read(reader, read);
  record = std::move(read);
}

template <HasJsonMembers T>
void WriteJson(JsonWriter& writer, const T& record) {
  JsonRecord<T>::Write(writer, record);
}

template <class T>
void ReadJson(JsonReader& reader, Shared<T>& record) {
  if (reader.TryReadNull()) {
    record = nullptr;
    return;
  }
  Shared<T> read = MakeShared<T>();
  JsonRecord<T>::Read(reader, *read);
  record = std::move(read);
}

template <class T>
void WriteJson(JsonWriter& writer, const Shared<T>& record) {
  record ? JsonRecord<T>::Write(writer, *record) : writer.WriteNull();
}

template <NamedEnum E>
void ReadJson(JsonReader& reader, E& value) {
  value = static_cast<E>(ReadJsonEnum(reader, GetEnumNames(value)));
}

template <NamedEnum E>
void WriteJson(JsonWriter& writer, E value) {
  WriteJsonEnum(writer, GetEnumNames(value), static_cast<int>(value));
}

template <class T>
void ReadJson(JsonReader& reader, std::optional<T>& value) {
  if (reader.TryReadNull()) return value.reset();
  T read{};
  ReadJson(reader, read);
  value = std::move(read);
}

template <class T>
void WriteJson(JsonWriter& writer, const std::optional<T>& value) {
  value ? WriteJson(writer, *value) : writer.WriteNull();
}

template <class T>
void ReadJson(JsonReader& reader, List<T>& list) {
  if (reader.TryReadNull()) {
    list = nullptr;
    return;
  }
  reader.BeginArray();
  list = List<T>();
  reader.ReadToEnd([&] {
    while (reader.NextItem()) {
      T item{};
      ReadJson(reader, item);
      list.Items().push_back(std::move(item));
    }
  });
}

template <class T>
void WriteJson(JsonWriter& writer, const List<T>& list) {
  if (!list) return writer.WriteNull();

  writer.BeginArray();
  for (int i = 0; i < list.Count(); ++i) WriteJson(writer, list[i]);
  writer.EndArray();
}

template <class K, class V>
void ReadJson(JsonReader& reader, OrderedMap<K, V>& map) {
  if (reader.TryReadNull()) {
    map = nullptr;
    return;
  }
  reader.BeginObject();
  map = OrderedMap<K, V>();
  reader.ReadToEnd([&] {
    while (reader.NextMember()) {
      typename OrderedMap<K, V>::Entry entry{};
      ReadJsonKey(reader, entry.Key);
      ReadJson(reader, entry.Value);
      map.Set(std::move(entry.Key), std::move(entry.Value));
    }
  });
}

template <class K, class V>
void WriteJson(JsonWriter& writer, const OrderedMap<K, V>& map) {
  if (!map) return writer.WriteNull();

  writer.BeginObject();
  for (const auto& [key, value] : map) {
    WriteJsonKey(writer, key);
    WriteJson(writer, value);
  }
  writer.EndObject();
}

template <class T>
std::string ToJson(const T& value) {
  JsonWriter writer;
  WriteJson(writer, value);
  return writer.TakeText();
}

/// Throws JsonError. Where the text may be null, ask for a Shared record: by value, null is an error.
template <class T>
T FromJson(std::string_view text, JsonSyntax syntax = JsonSyntax::Strict) {
  JsonReader reader(text, syntax);
  T value{};
  ReadJson(reader, value);
  reader.ExpectEnd();
  return value;
}

/// What can still be read of a damaged text: a value that doesn't fit is left out of its list or map, and a member
/// keeps its default. Throws JsonError when the text is of another kind altogether.
template <class T>
T FromDamagedJson(std::string_view text, std::vector<JsonError>& faults) {
  JsonReader reader(text);
  reader.Forgive(faults);
  T value{};
  ReadJson(reader, value);
  try {
    reader.ExpectEnd();
  } catch (const JsonError& fault) {
    faults.push_back(fault);
  }
  return value;
}

/// For a Shared record, a List or an OrderedMap: absent when the text can't be read.
template <class T>
T TryFromJson(std::string_view text) {
  try {
    return FromJson<T>(text);
  } catch (const JsonError&) {
    return nullptr;
  }
}

}  // namespace Engine
