#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Opens the phone's mail program with a letter ready to send.
class IEmailPlugin {
 public:
  Event<> OnRequestToShowIosExceptionEmail;

  virtual ~IEmailPlugin() = default;

  virtual void StartSendingLogsViaEmail(const Text& recipientEmail, const Text& subject, const Text& body,
                                        const List<Text>& attachmentPaths) = 0;
  virtual void SendEmailWithLatestException(const Text& recipientEmail, const Text& subject, const Text& body,
                                            const List<Text>& attachmentPaths) = 0;
};

/// IEmailPlugin on the phone.
class EmailPlugin : public Component, public IEmailPlugin {
 public:
  void StartSendingLogsViaEmail(const Text& recipientEmail, const Text& subject, const Text& body,
                                const List<Text>& attachmentPaths) override;
  /// This platform has its crash reporter for that.
  void SendEmailWithLatestException(const Text&, const Text&, const Text&, const List<Text>&) override {}

  bool CanSendEmail(bool isException);

 private:
  // The phone's messages.
  void _RequestToShowExceptionEmail();

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
