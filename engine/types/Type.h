#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Record.h"
#include "engine/types/FieldType.h"

namespace Engine {

/// A member function that content may call.
struct Operation {
  struct Parameter {
    const FieldType* Type;
    std::shared_ptr<void> (*MakeValue)();
  };

  std::string_view Name;
  std::vector<Parameter> Parameters;
  /// Each argument points to a value of its parameter's type.
  std::function<void(Record& target, const void* const* arguments)> Call;
};

/// Which of the callbacks that come every frame a class of components has, and its place in them.
struct FrameCallbacks {
  bool IsComponent = false;
  bool HasFixedUpdate = false;
  bool HasUpdate = false;
  bool HasLateUpdate = false;
  int Order = 0;
};

/// A class of records, assets or components at run time. Two are the same class when they are the same object.
class Type {
 public:
  /// What only the compiler can tell of a class.
  struct Description {
    const std::type_info& Id;
    Record* (*New)();  // null for a class that can't be made
    void (*ListOperations)(Operations&);
    FrameCallbacks Callbacks;
  };

  explicit Type(const Description& description);
  Type(const Type&) = delete;

  /// The exact class of a record. Throws InvalidOperationError for one that is neither registered nor was ever
  /// named to TypeOf.
  static const Type& Of(const Record& record);
  /// A registered class by its short or full name, or null. A short name that two classes have finds neither.
  static const Type* Find(std::string_view name);
  /// The registered classes.
  static const std::vector<const Type*>& GetAll();

  /// Lets content name the class. The full name is the C++ one with dots, unless one is given.
  void Register(std::string_view fullName);

  const std::string& GetName() const { return _name; }
  const std::string& GetFullName() const { return _fullName; }
  const std::type_info& GetId() const { return _description.Id; }
  const FrameCallbacks& GetCallbacks() const { return _description.Callbacks; }

  bool CanBeMade() const { return _description.New != nullptr; }
  /// The caller owns it. Throws InvalidOperationError for a class that can't be made.
  Record* New() const;

  /// Those of the bases first. They are learnt from the first instance that is shown.
  const std::vector<Field>& GetFields(const Record& instance) const;
  /// `_sortingOrder` and `SortingOrder` also answer to "sortingOrder". Null when there is none.
  const Field* FindField(const Record& instance, std::string_view name) const;
  /// Those of the bases first.
  const std::vector<Operation>& GetOperations() const;

 private:
  Description _description;
  std::string _name;
  std::string _fullName;
  mutable std::optional<std::vector<Field>> _fields;
  mutable std::optional<std::vector<Operation>> _operations;
};

template <class T>
Type::Description DescribeClass() {
  Type::Description description = {typeid(T), nullptr, &T::ListOperations};
  if constexpr (std::is_default_constructible_v<T>) description.New = []() -> Record* { return new T; };
  if constexpr (requires { T::template FindCallbacks<T>(); }) description.Callbacks = T::template FindCallbacks<T>();
  return description;
}

template <class T>
Type& TypeOf() {
  static Type type(DescribeClass<T>());
  return type;
}

}  // namespace Engine
