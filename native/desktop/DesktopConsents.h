#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "native/desktop/PhoneSettings.h"

namespace Native {

class DesktopPhone;

/// Asks the user for permissions, and a parent for consent, and remembers what they said.
class DesktopConsents : public SharedObject {
 public:
  explicit DesktopConsents(DesktopPhone& phone);

  bool IsGranted(const std::string& id) const { return GetPermissionNumber(id) == Granted; }
  /// A parent has said so.
  bool MayRecordPlay() const { return Recall("consent") == Answer::Yes; }

 private:
  /// As the game knows them.
  enum PermissionNumber { Blocked = 0, Granted = 1, MayBeAsked = 2 };

  Task<Answer> Decide(Answer setting, std::string title, std::string question);

  Answer Recall(const std::string& key) const;
  PermissionNumber GetPermissionNumber(const std::string& id) const;
  Task<> RequestPermission(std::string id, bool asksAgainWhenBlocked);
  Task<> CollectConsent(Answer setting);

  DesktopPhone& _phone;
  Connection _gameReady;
};

}  // namespace Native
