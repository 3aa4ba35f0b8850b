#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "native/Service.h"

namespace Native {

/// The phone's own layer as the game meets it: services that are called by name, and messages that come back in a
/// later frame. Main thread only.
class Phone : public Engine::SharedObject {
 public:
  /// The scene object that takes all messages but those of the news.
  static constexpr const char* MessageObject = "NativeInterface";
  static constexpr const char* PreferencesClass = "com.corvane.enterprise.sharedpreferences.Preferences";
  static constexpr const char* OpenGlInfoClass = "com.corvane.enterprise.OpenGlInfo";
  /// Its method "new" makes an object, whose fields are read as methods.
  static constexpr const char* DisplayMetricsClass = "android.util.DisplayMetrics";
  /// In bytes. The largest honest payload, a remote configuration, has a small fraction of it.
  static constexpr size_t LargestPayload = 4 << 20;

  /// The game has called "readyToReceiveMessages" for the first time.
  Event<> OnGameReady;

  virtual ~Phone();
  Phone(const Phone&) = delete;
  Phone& operator=(const Phone&) = delete;

  /// The installed phone; a SilentPhone until another is installed.
  static Phone& Get();
  /// Before the first call to the phone: whoever holds a service of the old one is not told.
  static void Install(Engine::Shared<Phone> phone);

  Shared<Service> GetActivity() const { return _activity; }
  /// A class of static methods. Throws NativeError when the phone has none of that name.
  Shared<Service> GetClass(std::string_view name) const;

  /// The service that this getter of the activity returns; the getter is defined at the first use.
  Service& Provide(const std::string& getter);
  Service& ProvideClass(const std::string& name);

  /// Arrives in a later frame, in order, and not before the game has called "readyToReceiveMessages".
  void Send(std::string receiver, std::string payload = {}, std::string objectName = MessageObject);

  /// Some are still to arrive.
  bool HasMessages() const { return !_messages.empty(); }

  static void DeliverMessages();
  static void EndFrameOfInstalled();
  static void Reset();

 protected:
  explicit Phone(Service::Fallback fallback = nullptr);

  /// After all else in every frame.
  virtual void EndFrame() {}

 private:
  struct Message {
    std::string ObjectName;
    std::string Receiver;
    std::string Payload;
    int SentInFrame;
  };

  static void Deliver(const Message& message);

  Service::Fallback _fallback;
  Shared<Service> _activity;
  std::map<std::string, Shared<Service>, std::less<>> _services;  // by getter or class name
  std::deque<Message> _messages;
  bool _isGameReady = false;
};

}  // namespace Native
