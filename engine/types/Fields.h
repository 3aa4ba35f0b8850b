#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Names.h"
#include "engine/types/FieldForms.h"

/// Last in a class: its base and its authored fields. Its .cpp ends with REGISTER.
#define FIELDS(BaseClass, ...)                            \
 public:                                                  \
  using Base = BaseClass;                                 \
  void VisitFields(::Engine::Fields& fields) override;    \
  static void ListOperations(::Engine::Operations& all);  \
                                                          \
 private:                                                 \
  template <class Visitor>                                \
  void EachField(Visitor& visitor) {                      \
    visitor.All(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }

/// In a class template, instead of FIELDS and REGISTER.
#define TEMPLATE_FIELDS(BaseClass, ...)                   \
 public:                                                  \
  using Base = BaseClass;                                 \
  void VisitFields(::Engine::Fields& visitor) override {  \
    Base::VisitFields(visitor);                           \
    visitor.All(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }                                                       \
                                                          \
 private:

/// Last in a .cpp: lets content name the class and call these operations, which have up to two parameters.
#define REGISTER(Class, ...) REGISTER_AS("", Class __VA_OPT__(, ) __VA_ARGS__)

/// REGISTER for a class that is looked up by a full name which is not its C++ one.
#define REGISTER_AS(fullName, Class, ...)                 \
  void Class::VisitFields(::Engine::Fields& fields) {     \
    Base::VisitFields(fields);                            \
    EachField(fields);                                    \
  }                                                       \
  void Class::ListOperations(::Engine::Operations& all) { \
    Base::ListOperations(all);                            \
    all.All(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);     \
  }                                                       \
  static const bool JOIN(registered, __COUNTER__) = (::Engine::TypeOf<Class>().Register(fullName), true);

namespace Engine {

/// Notes the fields that FIELDS names.
class Fields {
 public:
  Fields(const Record& instance, std::vector<Field>& fields) : _instance(instance), _fields(fields) {}

  template <class... T>
  void All(std::string_view names, T&... values) {
    Add(names, {{&values, &FieldTypeOf<T>}...});
  }

 private:
  struct Value {
    const void* Address;
    const FieldType* Type;
  };

  void Add(std::string_view names, std::initializer_list<Value> values);

  const Record& _instance;
  std::vector<Field>& _fields;
};

/// Notes the operations that REGISTER names. What they return is dropped.
class Operations {
 public:
  explicit Operations(std::vector<Operation>& operations) : _operations(operations) {}

  template <class... Functions>
  void All(std::string_view names, Functions... functions) {
    (Add(functions), ...);
    NameLast(names, sizeof...(functions));
  }

 private:
  /// The type in which an argument is kept.
  template <class T>
  using Kept = std::conditional_t<std::is_same_v<std::decay_t<T>, std::string_view>, std::string, std::decay_t<T>>;

  template <class Result, class Class, class... Parameters>
  void Add(Result (Class::*function)(Parameters...)) {
    Add<Class, Kept<Parameters>...>(function, std::index_sequence_for<Parameters...>());
  }

  template <class Result, class Class, class... Parameters>
  void Add(Result (Class::*function)(Parameters...) const) {
    Add<Class, Kept<Parameters>...>(function, std::index_sequence_for<Parameters...>());
  }

  template <class Class, class... Values, class Function, size_t... Place>
  void Add(Function function, std::index_sequence<Place...>) {
    static_assert(sizeof...(Values) <= 2, "An operation has up to two parameters.");
    Operation& operation = _operations.emplace_back();
    operation.Parameters = {{&FieldTypeOf<Values>, &MakeValue<Values>}...};
    operation.Call = [function](Record& target, [[maybe_unused]] const void* const* arguments) {
      (void)(dynamic_cast<Class&>(target).*function)(*static_cast<const Values*>(arguments[Place])...);
    };
  }

  template <class T>
  static std::shared_ptr<void> MakeValue() {
    return std::shared_ptr<void>(new T());
  }

  void NameLast(std::string_view names, size_t count);

  std::vector<Operation>& _operations;
};

}  // namespace Engine
