/*
 * Keeps the classes known at run time and finds them by type id or by name. Constructing a Type
 * enters it in the table of ids, while only Register enters it among the names and in the list of
 * registered classes. Fields and operations are gathered at the first request and then kept.
 */
#include "engine/types/Type.h"

#include <map>
#include <unordered_map>

#include "engine/core/Errors.h"
#include "engine/core/Format.h"
#include "engine/core/Names.h"
#include "engine/types/Fields.h"

namespace Engine {
namespace {

struct TypeRegistry {
  std::unordered_map<const std::type_info*, const Type*> ById;
  std::map<std::string, const Type*, std::less<>> ByName;  // null where a name is not unique
  std::vector<const Type*> Registered;
};

TypeRegistry& GetTypeRegistry() {
  // A local static exists by the first call, whichever .cpp has its REGISTER run first during
  // static initialization.
  static TypeRegistry registry;
  return registry;
}

std::string DottedNameOf(const std::type_info& id) {
  std::string name = Demangle(id.name());
  for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
  return name;
}

bool IsPlainFormOf(std::string_view plain, std::string_view field) {
  if (field.starts_with('_')) field.remove_prefix(1);
  if (plain.empty() || plain.size() != field.size()) return false;
  // Only the case of the first letter is forgiven: "sortingorder" doesn't fit `_sortingOrder`.
  return plain[0] == std::tolower(field[0]) && plain.substr(1) == field.substr(1);
}

}  // namespace

Type::Type(const Description& description)
    : _description(description), _name(ShortNameOf(description.Id)), _fullName(DottedNameOf(description.Id)) {
  GetTypeRegistry().ById[&description.Id] = this;
}

const Type& Type::Of(const Record& record) {
  const auto& types = GetTypeRegistry().ById;
  const auto found = types.find(&typeid(record));
  if (found == types.end()) throw InvalidOperationError(ShortNameOf(typeid(record)) + " is not registered.");
  return *found->second;
}

const Type* Type::Find(std::string_view name) {
  const auto& types = GetTypeRegistry().ByName;
  const auto found = types.find(name);
  return found == types.end() ? nullptr : found->second;
}

const std::vector<const Type*>& Type::GetAll() { return GetTypeRegistry().Registered; }

void Type::Register(std::string_view fullName) {
  if (!fullName.empty()) _fullName = fullName;

  TypeRegistry& registry = GetTypeRegistry();
  registry.Registered.push_back(this);
  for (const std::string& name : {_name, _fullName}) {
    // `emplace` leaves an existing entry alone. A second class of that name turns it to null, and
    // a third finds null, which is not itself either, so it stays null. Where short and full name
    // are equal, the second round finds this same type and changes nothing.
    const Type*& named = registry.ByName.emplace(name, this).first->second;
    if (named != this) named = nullptr;
  }
}

Record* Type::New() const {
  if (!CanBeMade()) throw InvalidOperationError(Format("{0} is abstract, so there can be none.", _name));
  return _description.New();
}

const std::vector<Field>& Type::GetFields(const Record& instance) const {
  // Later instances are not looked at, so each one passed must be of exactly this class.
  if (!_fields) {
    Fields fields(instance, _fields.emplace());
    const_cast<Record&>(instance).VisitFields(fields);  // only their places are noted
  }
  return *_fields;
}

const Field* Type::FindField(const Record& instance, std::string_view name) const {
  const Field* plain = nullptr;
  for (const Field& field : GetFields(instance)) {
    if (field.Name == name) return &field;
    // An exact name further on still wins, so this match has to wait. Of several, the last stays,
    // which is the most derived since bases come first.
    if (IsPlainFormOf(name, field.Name)) plain = &field;
  }
  return plain;
}

const std::vector<Operation>& Type::GetOperations() const {
  if (!_operations) {
    Operations operations(_operations.emplace());
    _description.ListOperations(operations);
  }
  return *_operations;
}

}  // namespace Engine
