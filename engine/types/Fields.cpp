/*
 * Pairs the names in the text of FIELDS and REGISTER lists with the values or operations at the
 * same positions.
 */
#include "engine/types/Fields.h"

namespace Engine {

void Fields::Add(std::string_view names, std::initializer_list<Value> values) {
  const std::vector<std::string_view> split = SplitArguments(names);
  auto name = split.begin();
  for (const Value& value : values) {
    // Measured in one instance, the distance holds for others of the same exact class.
    const std::ptrdiff_t offset = static_cast<const char*>(value.Address) - reinterpret_cast<const char*>(&_instance);
    _fields.push_back({*name++, offset, value.Type});
  }
}

void Operations::NameLast(std::string_view names, size_t count) {
  const std::vector<std::string_view> split = SplitArguments(names);
  for (size_t i = 0; i < count; ++i) {
    // "&Lamp::Toggle", or for one of several overloads "static_cast<void (Lamp::*)(int)>(&Lamp::Dim)"
    const std::string_view name = split[i].substr(split[i].rfind(':') + 1);
    // The new ones are the last `count`: with 5 noted and 2 of them new, i = 0 names index 3.
    _operations[_operations.size() - count + i].Name = Trim(name.substr(0, name.find(')')));
  }
}

}  // namespace Engine
