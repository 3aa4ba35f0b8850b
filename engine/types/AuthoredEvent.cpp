/*
 * Reads the calls that content sets on an event, and makes them when the event is raised. Reading
 * finds the target first, then settles on one overload, either by the fixed values under "with" or
 * by the types that the raiser offers. Invoke uses that choice without checking types again, so
 * the offered pointers must stand in the same order as the types offered at reading. An empty
 * _arguments means that the offered pointers are passed on.
 */
#include "engine/types/AuthoredEvent.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/types/RightNames.h"

namespace Engine {
namespace {

std::vector<const Operation*> FindOverloads(const Object& target, std::string_view name) {
  std::vector<const Operation*> overloads;
  for (const Operation& operation : Type::Of(target).GetOperations()) {
    if (operation.Name == name) overloads.push_back(&operation);
  }
  return overloads;
}

// Matches a leading part of the offer, by exact type and without conversions. For an offer of int
// and string, an operation taking int fits, one taking string doesn't, and one without parameters
// fits any offer. The size test must come first, as std::equal doesn't check the end of the offer.
bool TakesFirstOf(const Operation& operation, std::span<const std::type_info* const> offered) {
  if (operation.Parameters.size() > offered.size()) return false;
  return std::equal(operation.Parameters.begin(), operation.Parameters.end(), offered.begin(),
                    [](const Operation::Parameter& parameter, auto* type) { return parameter.Type->Id == *type; });
}

}  // namespace

void AuthoredCall::Read(const JsonValue& json, ContentReader& reader, std::span<const std::type_info* const> offered) {
  for (const auto& [key, value] : json.Entries()) {
    if (key != "target" && key != "call" && key != "with")
      throw ContentError("A call has no such field (it has: target, call, with)", key);
  }

  const std::string& name = json.At("call").AsString();
  ReadTarget(json, reader, name);
  std::vector<const Operation*> overloads = FindOverloads(*_target, name);

  if (const JsonValue* arguments = json.Find("with")) {
    reader.Within("with", [&] { ChooseByArguments(overloads, *arguments, reader); });
  } else {
    ChooseByOffer(overloads, offered);
  }
}

void AuthoredCall::ReadTarget(const JsonValue& json, ContentReader& reader, const std::string& name) {
  const JsonValue* target = json.Find("target");
  // A target left out is read as "#", which the reader looks up from the object in scope.
  reader.Within("target", [&] { ReadContent(_target, target ? *target : JsonValue("#"), reader); });
  if (!_target) throw ContentError("A call needs a target.", "target");

  const auto hasOperation = [&](const Object& object) { return !FindOverloads(object, name).empty(); };
  if (hasOperation(*_target)) return;
  Object* standIn = _target->FindStandIn(hasOperation);
  if (!standIn) {
    throw ContentError(Format("The target's REGISTER has no operation {0}{1}", name, ListOperationsOf(*_target)),
                       "call");
  }
  _target = standIn;
}

// The first overload whose arguments can be read wins, so their order matters. Errors of earlier
// ones are dropped, and only that of the last gets out. ReadTarget has made sure that there is at
// least one.
void AuthoredCall::ChooseByArguments(std::span<const Operation* const> overloads, const JsonValue& json,
                                     ContentReader& reader) {
  for (const Operation* operation : overloads) {
    try {
      return ReadArguments(*operation, json, reader);
    } catch (const std::exception&) {
      if (operation == overloads.back()) throw;
    }
  }
}

void AuthoredCall::ReadArguments(const Operation& operation, const JsonValue& json, ContentReader& reader) {
  const size_t count = operation.Parameters.size();
  // With one parameter the whole value is the argument, even if it is a list; with two, "with"
  // must be a list of two. An operation without parameters can't be chosen this way.
  if (count == 0 || (count > 1 && json.Items().size() != count)) {
    throw ContentError(Format("{0} takes {1} arguments.", operation.Name, count));
  }

  _operation = &operation;
  // An overload tried before may have left some values here when it failed.
  _arguments.clear();
  for (size_t i = 0; i < count; ++i) {
    const Operation::Parameter& parameter = operation.Parameters[i];
    parameter.Type->Read(_arguments.emplace_back(parameter.MakeValue()).get(), count == 1 ? json : json.Items()[i],
                         reader);
  }
}

void AuthoredCall::ChooseByOffer(std::span<const Operation* const> overloads,
                                 std::span<const std::type_info* const> offered) {
  for (const Operation* operation : overloads) {
    // The longest fit wins: offered an int, an overload taking int is preferred to one taking
    // nothing. _operation must be null at the start, which holds as AuthoredCalls::Read makes a
    // new AuthoredCall each time.
    const bool takesMore = !_operation || operation->Parameters.size() >= _operation->Parameters.size();
    if (takesMore && TakesFirstOf(*operation, offered)) _operation = operation;
  }
  if (!_operation) throw ContentError(Format("{0} needs \"with\".", overloads.front()->Name), "call");
}

void AuthoredCall::CopyFrom(const AuthoredCall& other, const Relinker& relinker) {
  CopyContent(_target, other._target, relinker);
  _operation = other._operation;
  _arguments.clear();
  for (size_t i = 0; i < other._arguments.size(); ++i) {
    const Operation::Parameter& parameter = _operation->Parameters[i];
    // The copy gets argument values of its own, and the relinker can turn references within them
    // to copied objects.
    parameter.Type->Copy(_arguments.emplace_back(parameter.MakeValue()).get(), other._arguments[i].get(), relinker);
  }
}

void AuthoredCall::Invoke(const void* const* offered) const {
  if (!_target) return;
  if (_arguments.empty()) return _operation->Call(*_target, offered);

  const void* fixed[] = {_arguments.front().get(), _arguments.back().get()};
  _operation->Call(*_target, fixed);
}

void AuthoredCalls::Read(const JsonValue& json, ContentReader& reader, std::span<const std::type_info* const> offered) {
  _calls.clear();
  if (json.IsObject()) return _calls.emplace_back().Read(json, reader, offered);

  for (const JsonValue& call : json.Items()) {
    // The size is passed before the call is added, so an error in the first call is placed at [0].
    reader.Within(_calls.size(), [&] { _calls.emplace_back().Read(call, reader, offered); });
  }
}

void AuthoredCalls::CopyFrom(const AuthoredCalls& other, const Relinker& relinker) {
  _calls.resize(other._calls.size());
  for (size_t i = 0; i < _calls.size(); ++i) _calls[i].CopyFrom(other._calls[i], relinker);
}

// An exception from one call keeps the later ones from being made; InvokeEachAlone runs each
// behind its own Barrier instead.
void AuthoredCalls::Invoke(const void* const* offered) const {
  for (const AuthoredCall& call : _calls) call.Invoke(offered);
}

void AuthoredCalls::InvokeEachAlone(const void* const* offered) const {
  for (const AuthoredCall& call : _calls) Barrier([&] { call.Invoke(offered); });
}

}  // namespace Engine
