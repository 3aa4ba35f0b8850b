/*
 * Fills records from JSON by looking up each key among the fields of the record's class, and
 * resolves class names and references on the way. A field's own Read may come back here for nested
 * records, so each level of Within adds its key or index to the place of an error. References
 * start from the object that Scope has set, or from an asset that a derived reader finds.
 */
#include "engine/types/ContentReader.h"

#include <algorithm>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Names.h"
#include "engine/types/RightNames.h"
#include "engine/types/Type.h"

namespace Engine {

// Place and reason are also kept apart, so that FailWithin can lengthen the place without taking
// the message to pieces.
ContentError::ContentError(const std::string& reason, const std::string& place)
    : Error(place.empty() ? reason : place + ": " + reason), _place(place), _reason(reason) {}

// Keeps the previous object for the destructor to put back, so scopes must end in the reverse
// order of their making, as local variables do.
ContentReader::Scope::Scope(ContentReader& reader, Object& object)
    : _reader(reader), _outer(std::exchange(reader._scope, &object)) {}

void ContentReader::ReadFields(Record& record, const JsonValue& json,
                               std::initializer_list<std::string_view> otherKeys) {
  const Type& type = Type::Of(record);
  for (const JsonValue::Entry& entry : json.Entries()) {
    if (entry.Key == "is" || std::ranges::find(otherKeys, entry.Key) != otherKeys.end()) continue;

    const Field* field = type.FindField(record, entry.Key);
    if (!field) {
      throw ContentError(type.GetName() + " has no such field in its FIELDS" + ListFieldsOf(record, otherKeys),
                         entry.Key);
    }
    Within(entry.Key, [&] { field->Type->Read(field->In(record), entry.Value, *this); });
  }
}

const Type& ContentReader::ReadClass(const JsonValue& json, const Type* usual) {
  const JsonValue* name = json.Find("is");
  // An abstract usual class is no default; content must then say "is".
  if (!name && usual && usual->CanBeMade()) return *usual;
  if (!name) throw ContentError("\"is\" must name a class.");

  const Type* type = Type::Find(name->AsString());
  if (!type && usual) {
    // Of several classes with that name, the one in the namespace of the field's own class.
    const std::string& neighbour = usual->GetFullName();
    // With a usual class Game.Toys.Ball, the name Box is tried as Game.Toys.Box. Without a dot,
    // rfind gives npos, which plus 1 is 0, so the prefix is empty.
    type = Type::Find(neighbour.substr(0, neighbour.rfind('.') + 1) + name->AsString());
  }
  if (!type) {
    const std::string& wrong = name->AsString();
    throw ContentError(Format("REGISTER names no class {0}, or more than one{1}", wrong, ListClassesLike(wrong)), "is");
  }
  if (!type->CanBeMade()) throw ContentError(Format("{0} is abstract, so there can be none.", type->GetName()), "is");
  return *type;
}

Object* ContentReader::ReadReference(const JsonValue& json, const Object::Test& isWanted,
                                     const std::type_info& wanted) {
  if (json.IsNull()) return nullptr;

  Object* named = json.IsObject() ? ReadAssetInPlace(ReadClass(json, Type::Find(ShortNameOf(wanted))), json)
                                  : FindNamed(json.AsString());
  // The qualified call bypasses overrides: something missing in the object's own content is an
  // error in every reader, while a derived reader may replace what is missing in another asset.
  if (!named && json.AsString().starts_with('#')) return ContentReader::ReplaceMissing(json, isWanted);
  if (!named) return ReplaceMissing(json, isWanted);
  if (isWanted(*named)) return named;
  if (Object* standIn = named->FindStandIn(isWanted)) return standIn;
  throw ContentError(Format("{0} is no {1}.", json.IsString() ? json.ToText() : "This", ShortNameOf(wanted)));
}

Object* ContentReader::ReplaceMissing(const JsonValue& json, const Object::Test&) {
  throw ContentError(Format("There is no {0}.", json.ToText()));
}

Object* ContentReader::ReadAssetInPlace(const Type&, const JsonValue&) {
  throw ContentError("No asset can be written in this place.");
}

Object* ContentReader::FindNamed(std::string_view name) {
  // For "templates/box#Lid" the mark is at 13: the asset "templates/box" is found, then "Lid"
  // inside it. Without a mark the asset itself is the result, and with the mark at 0 the search
  // starts from the scope, which may be null.
  const size_t mark = name.find('#');
  Object* outer = mark == 0 ? _scope : FindAsset(name.substr(0, mark));
  return outer && mark != name.npos ? outer->FindInside(name.substr(mark + 1)) : outer;
}

void ContentReader::FailWithin(std::string_view key, const std::exception& error) {
  auto* inner = dynamic_cast<const ContentError*>(&error);
  if (!inner) throw ContentError(error.what(), std::string(key));

  const std::string& place = inner->GetPlace();
  // Key "_steps" and place "[2].target" join as "_steps[2].target", while "Lid" and "color" need
  // the dot: "Lid.color".
  const bool needsDot = !place.empty() && !place.starts_with('[');
  throw ContentError(inner->GetReason(), std::string(key) + (needsDot ? "." : "") + place);
}

void ContentReader::FailWithin(size_t index, const std::exception& error) { FailWithin(Format("[{0}]", index), error); }

}  // namespace Engine
