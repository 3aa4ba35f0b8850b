/*
 * Lets content name an operation of a screen and calls it on the screens now shown. Reading
 * resolves the name at once, so a wrong one fails while content loads and not when the action is
 * used. StateActionManager then goes through the layers from the front and locks itself after one
 * action.
 */
#include "game/states/StateAction.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/json/JsonValue.h"
#include "engine/types/RightNames.h"
#include "game/log/CvLog.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

const Operation& StateAction::FindOperation() const {
  const Type* type = GetTargetType();
  if (!type) {
    const std::string name = _assemblyQualifiedName.ToString();
    throw ArgumentError(Format("REGISTER names no class {0}{1}", name, ListClassesLike(name)));
  }

  // Collects the names that would have fitted, for the error message. Operations with other
  // parameters are passed over, even under the right name.
  std::vector<std::string_view> others;
  for (const Operation& operation : type->GetOperations()) {
    if (operation.Parameters.size() > 1) continue;
    if (!operation.Parameters.empty() && operation.Parameters[0].Type != &FieldTypeOf<ActionData>) continue;
    if (operation.Name == _methodName.OrEmpty()) return operation;
    others.push_back(operation.Name);
  }
  throw ArgumentError(Format("The REGISTER of {0} has no operation {1} that takes an ActionData or nothing{2}",
                             type->GetName(), _methodName, ListRightNames(others)));
}

void StateAction::Invoke(Ref<Object> target, const ActionData& data) const {
  const void* const arguments[] = {&data};
  FindOperation().Call(*target, arguments);
}

void ReadContent(ActionData& data, const JsonValue& json, ContentReader&) {
  if (json.IsNull()) {
    data = nullptr;
  } else if (json.IsBool()) {
    data = json.AsBool();
  } else if (json.IsNumber()) {
    data = json.AsInt();
  } else {
    data = Text(json.AsString());
  }
}

void ReadContent(StateAction& action, const JsonValue& json, ContentReader&) {
  // Emptied first, so that null in the content leaves no earlier action behind.
  action = {};
  if (json.IsNull()) return;

  const std::string& name = json.AsString();
  // The last dot divides, so "World.Shop.Close" means the operation Close of the class
  // "World.Shop".
  const size_t dot = name.rfind('.');
  if (dot == name.npos) throw ContentError("wanted a screen's class, a dot and its operation");
  action = {name.substr(0, dot), name.substr(dot + 1)};
  // Called only for the error it throws when the class or the operation doesn't exist.
  action.FindOperation();
}

void StateActionManager::Invoke(StateAction action, ActionData data) {
  if (_isFrameLocked) return;

  const Type* type = action.GetTargetType();
  CvLog::Report.LeaveBreadcrumb(Format("InvokeStateAction f{0}: {1} > {2}", Clock::GetFrameCount(),
                                       action.GetMethodName(), type ? type->GetFullName() : ""));
  for (const Shared<LayerState> layer : _stateMachineManager->GetLayerStates().Backwards()) {
    const Ref<Component> controller = layer->GetCurrentSceneComponent();
    // The type must match exactly, so a derived class doesn't answer. The loop goes on after a
    // match, and layers without a controller are skipped.
    if (controller && &controller->GetType() == type) action.Invoke(controller, data);
  }
  // Set even when no controller matched.
  _isFrameLocked = true;
}

}  // namespace Corvane::World
