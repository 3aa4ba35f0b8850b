/*
 * Checks how three sources settle the gallery permission: the record kept in the preferences, the
 * phone's own answer, and the result that follows a request. Each test scripts the phone first and
 * then builds a manager, which reads both at its start. Building another Gallery within a test
 * acts as the next run, because the record outlives the manager. Requests are read back as the
 * text of the call to the phone, and records are compared as exact JSON.
 */
#include "engine/core/Format.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/platform/plugins/PermissionPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::World::PermissionsTest {

using namespace Testing;
using State = NativePermission::State;

constexpr const char* GalleryKey = "PermissionManager.Permission.Gallery";

// The answer is captured by value and stands until the next call. A running manager doesn't notice
// the change by itself; it sees it at its next start, resume or forced check.
void SetPhoneState(PermissionState state) {
  Native::Phone::Get().Provide("getPermissions").Define("getPermissionState", [state](const Text&) {
    return static_cast<int>(state);
  });
}

// The lifecycle handlers are reset before the manager is made, since the new manager has to hear
// the resume events that a test triggers later.
Shared<PermissionManager> StartManager() {
  LifecycleEventHandler::Reset();
  StartPlugins();
  return MakeShared<PermissionManager>(MakeShared<Preferences>("game"), NativePlatformContext::GetPermissionPlugin());
}

// Reads through a new Preferences, so a check sees what was really stored and not what a manager
// holds in memory. Null means that there is no record.
Text StoredGallery() { return Preferences("game").GetString(GalleryKey, nullptr); }

// Doubled braces are literal ones for Format. The state is written as its number, and the field
// order matters because the checks compare whole texts.
Text GalleryRecord(State state, int requestsLeft) {
  return Format(R"({{"Id":"Gallery","PermissionState":{0},"PermissionRequestsLeft":{1}}})", int(state), requestsLeft);
}

/// The gallery's permission in one run, with the changes that were told.
struct Gallery : GalleryPermissionManager {
  Gallery() : GalleryPermissionManager(StartManager()) {
    // The handler captures this, so a Gallery has to stay where it was built; a moved or copied
    // one would leave the handler writing to the old object.
    GalleryPermissionChanged.Add([this](State state) { Heard += ToString(state) + " "; }).Keep();
  }

  // The names of the told states, each followed by a space: "Granted " is exactly one change, and
  // an empty text is none.
  std::string Heard;
};

TEST("A permission is asked for once at a time, and no more once it is granted") {
  SetPhoneState(PermissionState::RequestingAvailable);
  Gallery gallery;
  // The start alone writes a record, with the full ten requests left.
  CHECK(StoredGallery() == GalleryRecord(State::Request, 10));

  // The second call finds the state Asking and sends nothing, so the count drops once, from 10 to
  // 9.
  gallery.CheckOrRequestGalleryPermission();
  gallery.CheckOrRequestGalleryPermission();
  CHECK(TakeTold("request") == "getPermissions.requestCrucialPermission(Gallery, false, true)");
  CHECK(StoredGallery() == GalleryRecord(State::Asking, 9));

  // The result maps a permission's id to a number. Here 1 grants it, and the count stays at 9
  // because a result uses up no request.
  Receive("_OnPermissionRequestResult", R"({"Gallery": 1})");
  gallery.CheckOrRequestGalleryPermission();
  CHECK(TakeTold("request") == "");
  CHECK(gallery.IsGalleryPermissionGranted());
  CHECK(gallery.Heard == "Granted ");
  CHECK(StoredGallery() == GalleryRecord(State::Granted, 9));
}

TEST("A permission that the phone calls blocked is still asked for, so that it can offer its settings") {
  SetPhoneState(PermissionState::RequestingNotAvailable);
  Gallery gallery;
  // The forced check turns the state to Blocked without using up a request, so 10 are still left
  // for the call that follows.
  gallery.ForceCheckGalleryPermission();
  CHECK(StoredGallery() == GalleryRecord(State::Blocked, 10));
  gallery.CheckOrRequestGalleryPermission();
  CHECK(TakeTold("request") == "getPermissions.requestCrucialPermission(Gallery, false, true)");
}

TEST("A phone that has blocked a permission offers its settings ten times in all; one that may still ask always does") {
  // The preferences aren't cleared between the two phones, so the second one starts from the
  // record that the first left with 0 requests. It must still ask in all eleven runs.
  for (const PermissionState phone : {PermissionState::RequestingNotAvailable, PermissionState::RequestingAvailable}) {
    const bool isBlocked = phone == PermissionState::RequestingNotAvailable;
    SetPhoneState(phone);
    for (int run = 1; run <= 11; ++run) {
      Gallery gallery;
      gallery.CheckOrRequestGalleryPermission();
      // Runs 1 to 10 use up the ten requests of the blocked phone, so run 11 is the one that stays
      // silent.
      CHECK(TakeTold("requestCrucial").empty() == (isBlocked && run == 11));
    }
    CHECK(StoredGallery() == GalleryRecord(isBlocked ? State::Blocked : State::Asking, 0));
  }
}

TEST("At a start the stored permission meets what the phone says") {
  // Asking and Blocked go back to Request while requests are left, here 4. With 0 left, a grant
  // that the phone no longer confirms becomes Blocked, and a phone that grants wins over a stored
  // Blocked. The last row holds its numbers as strings; they are read all the same and written
  // back as plain numbers.
  const struct {
    Text Before;
    PermissionState Phone;
    Text After;
  } cases[] = {
      {GalleryRecord(State::Asking, 4), PermissionState::RequestingAvailable, GalleryRecord(State::Request, 4)},
      {GalleryRecord(State::Blocked, 4), PermissionState::RequestingNotAvailable, GalleryRecord(State::Request, 4)},
      {GalleryRecord(State::Granted, 0), PermissionState::RequestingNotAvailable, GalleryRecord(State::Blocked, 0)},
      {GalleryRecord(State::Blocked, 0), PermissionState::Granted, GalleryRecord(State::Granted, 0)},
      {R"({"Id":"Gallery","PermissionState":"3","PermissionRequestsLeft":"7"})", PermissionState::Granted,
       GalleryRecord(State::Granted, 7)},
  };
  for (const auto& [before, phone, after] : cases) {
    // The record must be in place before the Gallery is built, because the meeting with the
    // phone's answer happens in that constructor.
    Preferences("game").Set(GalleryKey, before);
    SetPhoneState(phone);
    Gallery gallery;
    CHECK(StoredGallery() == after);
  }
}

TEST("A change in the system's settings is told at the resume, for each permission") {
  SetPhoneState(PermissionState::RequestingAvailable);
  const Shared<PermissionManager> manager = StartManager();
  GalleryPermissionManager gallery(manager);
  MicrophonePermissionManager microphone(manager);
  int changes = 0;
  Connection changed = microphone.MicrophonePermissionChanged.Add([&] { ++changes; });

  // The phone's answer is the same as at the start, so this resume tells nothing.
  LifecycleEventHandler::TriggerOnResumeActions();
  CHECK(changes == 0);
  SetPhoneState(PermissionState::Granted);
  // The manager still gives the state it read last; the new answer counts from the resume on.
  CHECK(!microphone.IsMicrophonePermissionGranted());
  LifecycleEventHandler::TriggerOnResumeActions();
  CHECK(changes == 1);
  CHECK(microphone.IsMicrophonePermissionGranted());
  // The same resume has also updated the gallery, though nobody asked about it, and its ten
  // requests are untouched.
  CHECK(StoredGallery() == GalleryRecord(State::Granted, 10));
}

TEST("Unreadable records and results are reported, and grant nothing") {
  SetPhoneState(PermissionState::RequestingAvailable);
  const std::pair<const char*, const char*> records[] = {
      {R"({"Id":"Gallery","PermissionState":"yes"})", "JsonError"},
      {R"({"Id":"Camera","PermissionState":3})",
       "Permission ID's don't match! ID = Gallery, Parameter permission ID = Camera"}};
  for (const auto& [record, error] : records) {
    Preferences("game").Set(GalleryKey, record);
    Gallery gallery;
    ExpectError(error);
    // The unreadable record stays as it was; the start doesn't write a new one over it.
    CHECK(StoredGallery() == record);
    CHECK(!gallery.IsGalleryPermissionGranted());
  }

  Gallery gallery;
  // The third result holds a valid grant for the gallery beside an id that no manager here has
  // registered. The unknown id fails the whole result, so the gallery hears nothing.
  const std::pair<const char*, const char*> results[] = {
      {"granted", "JsonError"},
      {"null", "FormatError"},
      {R"({"Camera":1,"Gallery":1})", "KeyNotFoundError"},
      {R"({"Gallery":3})", "Unknown permission result value 3, should be either 0, 1 or 2."}};
  for (const auto& [result, error] : results) {
    Receive("_OnPermissionRequestResult", result);
    ExpectError(error);
  }
  CHECK(gallery.Heard == "");

  // A state outside the enum throws to the caller of the check, whereas a bad result from the
  // phone, as above, is just reported.
  SetPhoneState(PermissionState(7));
  CHECK_THROWS_WITH(gallery.ForceCheckGalleryPermission(), "Unknown permission state: 7");
}

}  // namespace Corvane::World::PermissionsTest
