/*
 * Hands a mail with log attachments to the activity, asks whether mail can be sent, and raises an
 * event when the phone wants the exception mail shown.
 */
#include "game/platform/plugins/EmailPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void EmailPlugin::StartSendingLogsViaEmail(const Text& recipientEmail, const Text& subject, const Text& body,
                                           const List<Text>& attachmentPaths) {
  AndroidPluginManager::Instance().ActivityCall("startSendingLogsViaEmail", recipientEmail, subject, body,
                                                attachmentPaths);
}

// The argument plays no part here: exception mails and others lead to the same question.
bool EmailPlugin::CanSendEmail(bool /*isException*/) {
  return AndroidPluginManager::Instance().ActivityCall<bool>("canSendEmail");
}

void EmailPlugin::_RequestToShowExceptionEmail() { OnRequestToShowIosExceptionEmail.Raise(); }

REGISTER(EmailPlugin, &EmailPlugin::_RequestToShowExceptionEmail)

}  // namespace Corvane::Enterprise
