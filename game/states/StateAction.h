#pragma once

#include <any>

#include "engine/types/Fields.h"
#include "game/states/SceneStateMachine.h"

namespace Corvane::World {

/// What a button hands to its action: anything, or nothing. In content a text, a whole number or a truth value.
class ActionData {
 public:
  ActionData(std::nullptr_t = nullptr) {}
  template <class T>
  ActionData(T value) : _value(std::move(value)) {}

  template <class T>
  bool Is() const {
    return _value.type() == typeid(T);
  }
  /// By the very type that went in, else it throws InvalidCastError.
  template <class T>
  T As() const {
    if (!Is<T>()) throw InvalidCastError();
    return std::any_cast<T>(_value);
  }

 private:
  std::any _value;
};

/// Names an operation of a screen, so that a button can call it without knowing the screen's object. In content it is
/// `"SettingsState.CloseDialog"`. The operation is one that REGISTER names, and takes an ActionData or nothing.
class StateAction {
 public:
  StateAction() = default;
  StateAction(Text typeName, Text methodName)
      : _methodName(std::move(methodName)), _assemblyQualifiedName(std::move(typeName)) {}

  bool IsValid() const { return !_assemblyQualifiedName.IsNullOrWhiteSpace() && !_methodName.IsNullOrWhiteSpace(); }
  const Text& GetMethodName() const { return _methodName; }
  /// Null when no class has the name.
  const Type* GetTargetType() const { return Type::Find(_assemblyQualifiedName.OrEmpty()); }

  void Invoke(Ref<Object> target, const ActionData& data) const;

 private:
  friend void ReadContent(StateAction& action, const JsonValue& json, ContentReader& reader);

  const Operation& FindOperation() const;

  Text _methodName;
  Text _assemblyQualifiedName;
};

void ReadContent(ActionData& data, const JsonValue& json, ContentReader& reader);
void ReadContent(StateAction& action, const JsonValue& json, ContentReader& reader);

/// Runs the actions of buttons, at most one a frame.
class StateActionManager : public SharedObject {
 public:
  explicit StateActionManager(Ref<StateMachineManager> stateMachineManager)
      : _stateMachineManager(stateMachineManager) {}

  /// On every current controller of just that class, from the top layer down.
  void Invoke(StateAction action, ActionData data = nullptr);
  void OnUpdate() { _isFrameLocked = false; }
  void SetFrameLocked(bool locked) { _isFrameLocked = locked; }

 private:
  Ref<StateMachineManager> _stateMachineManager;
  bool _isFrameLocked = false;
};

}  // namespace Corvane::World
