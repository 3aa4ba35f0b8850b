/*
 * Keeps the one installed phone and carries traffic both ways: the game calls services by name,
 * and the phone answers later through a queue of messages. Send stamps a message with the current
 * frame, and DeliverMessages, a step of every frame, hands out the older ones once the game has
 * said that it is ready. The activity and all services get the same fallback for undefined
 * methods.
 */
#include "native/Phone.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "native/SilentPhone.h"

namespace Native {
namespace {

Engine::Shared<Phone> installedPhone;

}  // namespace

Phone::Phone(Service::Fallback fallback)
    : _fallback(std::move(fallback)), _activity(MakeShared<Service>("", _fallback)) {
  _activity->Define("readyToReceiveMessages", [this] {
    // The flag is set before the event is raised, so later calls, even from within a handler,
    // raise nothing.
    if (!std::exchange(_isGameReady, true)) OnGameReady.Raise();
  });
}

Phone::~Phone() {
  // Services are shared and may outlive the phone; closing them drops the lambdas that still point
  // to it.
  _activity->Close();
  for (auto& [name, service] : _services) service->Close();
}

Phone& Phone::Get() {
  if (!installedPhone) installedPhone = Engine::MakeShared<SilentPhone>();
  return *installedPhone;
}

void Phone::Install(Engine::Shared<Phone> phone) { installedPhone = std::move(phone); }

Shared<Service> Phone::GetClass(std::string_view name) const {
  const auto found = _services.find(name);
  if (found == _services.end()) throw NativeError(Format("The phone has no class {0}.", name));
  return found->second;
}

Service& Phone::Provide(const std::string& getter) {
  // Only the first use defines the getter, so a later redefinition on the activity stays in place.
  if (!_services.contains(getter)) {
    ProvideClass(getter);
    _activity->DefineConstant(getter, _services[getter]);
  }
  return *_services[getter];
}

Service& Phone::ProvideClass(const std::string& name) {
  Shared<Service>& service = _services[name];
  // Keeps what follows the last dot: "android.util.DisplayMetrics" becomes "DisplayMetrics".
  // Without a dot, npos + 1 wraps to 0 and the whole name stays.
  if (!service) service = MakeShared<Service>(name.substr(name.rfind('.') + 1), _fallback);
  return *service;
}

void Phone::Send(std::string receiver, std::string payload, std::string objectName) {
  _messages.push_back({std::move(objectName), std::move(receiver), std::move(payload), Clock::GetFrameCount()});
}

void Phone::DeliverMessages() {
  // Looked up anew for each message, since a receiver may install another phone or reset this one.
  while (installedPhone && installedPhone->_isGameReady) {
    std::deque<Message>& messages = installedPhone->_messages;
    // Stamps never decrease along the queue, so the first message of this frame ends the round.
    // What a receiver sends during delivery therefore waits for the next frame.
    if (messages.empty() || messages.front().SentInFrame == Clock::GetFrameCount()) return;

    // Moved out before delivery, because the receiver may add to the queue or replace the phone
    // that owns it.
    const Message message = std::move(messages.front());
    messages.pop_front();
    Barrier([&] { Deliver(message); });
  }
}

void Phone::Deliver(const Message& message) {
  // An oversized message is logged and dropped, and the next one follows.
  if (message.Payload.size() > LargestPayload) {
    return Log::Error(
        Format("The phone's message {0} is too large: {1} bytes.", message.Receiver, message.Payload.size()));
  }
  if (Scene::Send(message.ObjectName, message.Receiver, message.Payload)) return;
  Log::Error(Format("Nothing on \"{0}\" receives the phone's message {1}.", message.ObjectName, message.Receiver));
}

void Phone::EndFrameOfInstalled() {
  if (installedPhone) installedPhone->EndFrame();
}

void Phone::Reset() { installedPhone = nullptr; }

FRAME_STEP(Messages, &Phone::DeliverMessages)
FRAME_STEP(Flush, &Phone::EndFrameOfInstalled)
ON_RESET(Engine, &Phone::Reset)

}  // namespace Native
