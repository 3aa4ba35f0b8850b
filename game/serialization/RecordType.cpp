/*
 * Finds registered record types by name or by type, and passes JSON text through one of them. Both
 * searches walk the one list that Register fills, and the entry found does its work through the
 * function pointers stored in it.
 */
#include "game/serialization/RecordType.h"

#include <algorithm>

#include "engine/core/Format.h"

namespace Corvane::Enterprise {

std::vector<RecordType>& RecordType::All() {
  // Made on first use, so registrations that run during static initialization find it ready in
  // whatever order the .cpp files start.
  static std::vector<RecordType> types;
  return types;
}

const RecordType& RecordType::Find(std::string_view name) {
  const RecordType* found = nullptr;
  for (const RecordType& type : All()) {
    if (!type.IsNamed(name)) continue;
    // The search goes on after a hit to notice a second one. Sorting the two names keeps the
    // message independent of the order of registration.
    if (found) {
      const auto [first, second] = std::minmax({found->GetFullName(), type.GetFullName()});
      throw ArgumentError(Format("{0} may be {1} or {2}.", name, first, second));
    }
    found = &type;
  }
  if (!found) throw ArgumentError(Format("There is no record {0}.", name));
  return *found;
}

const RecordType& RecordType::Find(const std::type_info& type) {
  for (const RecordType& known : All()) {
    if (*known._type == type) return known;
  }
  throw ArgumentError(Format("There is no record {0}.", Demangle(type.name())));
}

std::string RecordType::GetFullName() const {
  // Of a generic record, the one use that is registered goes by the plain name.
  const std::string name = Demangle(_type->name());
  // "Corvane::World::Box<int>" becomes "World::Box". Registered types must lie within Corvane,
  // since its length is cut from the front.
  return name.substr(0, name.find('<')).substr(std::string_view("Corvane::").size());
}

bool RecordType::IsNamed(std::string_view name) const {
  // The added colons make only whole parts match: "SavedProp" finds "World::SavedProp", but "Prop"
  // does not.
  return ("::" + GetFullName()).ends_with(Format("::{0}", name));
}

std::string RecordType::Rewrite(std::string_view json) const {
  JsonReader reader(json);
  JsonWriter writer;
  _rewriteOne(reader, writer);
  // Throws if anything follows the record.
  reader.ExpectEnd();
  return writer.TakeText();
}

std::string RecordType::RewriteArray(std::string_view json) const {
  JsonReader reader(json);
  JsonWriter writer;
  if (reader.TryReadNull()) {
    writer.WriteNull();
  } else {
    reader.BeginArray();
    writer.BeginArray();
    while (reader.NextItem()) _rewriteOne(reader, writer);
    writer.EndArray();
  }
  reader.ExpectEnd();
  return writer.TakeText();
}

}  // namespace Corvane::Enterprise
