/*
 * Carries the game's requests to open a page, a video or a letter over to a program of the
 * desktop. Requests from the activity service must pass the scheme check in Open, while OpenFile
 * goes straight to HandOver. Both end in Start, a task that waits for the program without holding
 * up the frames, and that shows a dialog and logs an error if nothing was opened.
 */
#include "native/desktop/DesktopOpener.h"

#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstring>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/device/Addresses.h"
#include "native/desktop/DesktopPhone.h"
#include "native/screens/PhoneDialog.h"

namespace Native {
namespace {

bool IsWebOrMailAddress(const std::string& address) {
  if (std::ranges::any_of(address, [](unsigned char letter) { return letter < ' '; })) return false;
  return std::ranges::any_of(std::array{"http://", "https://", "mailto:"}, [&](const char* scheme) {
    return strncasecmp(address.c_str(), scheme, std::strlen(scheme)) == 0;
  });
}

/// A mail address can't carry files, so the letter names them.
std::string MakeMailAddress(const Text& recipient, const Text& subject, const Text& body,
                            const List<Text>& attachments) {
  // The lines for the attachments are added before the letter is escaped, because Open refuses an
  // address with a bare line break in it.
  std::string letter = body.ToString();
  for (const Text& path : attachments ? attachments : List<Text>()) letter += Format("\nPlease attach {0}", path);
  return Format("mailto:{0}?subject={1}&body={2}", EscapeForAddress(recipient.OrEmpty()),
                EscapeForAddress(subject.OrEmpty()), EscapeForAddress(letter));
}

}  // namespace

DesktopOpener::DesktopOpener(DesktopPhone& phone) : _phone(phone) {
  Service& activity = *phone.GetActivity();
  activity.Define("openUrl", [this](const Text& url) { Open(url.ToString()); });
  activity.Define("openVideoGallery", [this](const Text& url, const Text& /*source*/) { Open(url.ToString()); });
  activity.DefineConstant("canSendEmail", true);
  activity.Define("startSendingLogsViaEmail",
                  [this](const Text& recipient, const Text& subject, const Text& body, const List<Text>& attachments) {
                    Open(MakeMailAddress(recipient, subject, body, attachments));
                  });
}

void DesktopOpener::Open(const std::string& address) {
  if (!IsWebOrMailAddress(address))
    return Log::Error(Format("\"{0}\" is no web or mail address, and is not opened.", address));
  HandOver(address);
}

void DesktopOpener::HandOver(const std::string& argument) {
  // A set opener is started even without a window or in a script. Without one, nothing happens
  // there.
  const Text& opener = _phone.Settings.Opener;
  if (opener || DesktopPhone::HasHands()) Start(opener ? *opener : "xdg-open", argument);
}

// Both strings come by value: the task outlives the call, and the program's arguments point into
// them.
Task<> DesktopOpener::Start(std::string program, std::string argument) {
  char* arguments[] = {program.data(), argument.data(), nullptr};
  pid_t child = 0;
  // No shell is involved, so an address with "&" or spaces arrives as one argument. The error is
  // returned, not left in errno.
  const int error = posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ);
  std::string fault = Format("{0} can't be started: {1}.", program, std::strerror(error));
  if (error == 0) {
    constexpr double Soon = 5;  // seconds; whatever ends later has shown something
    const double start = Clock::GetRealTime();
    int status = 0;
    // With WNOHANG, waitpid gives 0 while the program runs, so it can be asked again and again.
    // The last call also clears away the ended child.
    const Task<> end = WaitUntil([&] { return waitpid(child, &status, WNOHANG) != 0; });
    co_await end;
    // A program that ends with 3 after one second has failed; one that ends with 3 after eight
    // seconds is taken to have shown something.
    if (status == 0 || Clock::GetRealTime() - start > Soon) co_return;
    fault = Format("{0} has opened nothing: it ended with {1}.", program, WEXITSTATUS(status));
  }
  PhoneDialog::Tell(_phone.Translate("For parents"),
                    Format(_phone.Translate("No program here can open\n{0}"), argument));
  Log::Error(fault);
}

}  // namespace Native
