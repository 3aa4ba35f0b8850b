/*
 * Checks when the user's record is written to the phone's preferences, which record a later run
 * finds there, and what holds a save back. A Run stands for one start of the game: it builds a
 * manager over the same stored collections, so several Runs in one test follow each other like
 * real starts. Time moves only through PassMinutes, and saves are set off by a pause, by a direct
 * call or by a new configuration. The checks read the stored texts beside the manager.
 */
#include "engine/core/Clock.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/AppTiming.h"
#include "game/platform/util/TimeUtils.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::PersistenceTest {

using namespace Testing;
using World::WorldUserEntity;

// The manager keeps its records here, apart from the "game" collection. The cloud test depends on
// that, as it clears one and leaves the other.
constexpr const char* Collection = "com.corvane.enterprise.persistence";
// Milliseconds since 1970 for 12:00 UTC on 1 January 2026, the time at which the tests' clock
// starts.
constexpr int64_t Noon = 1'767'268'800'000;

/// One run. The next finds what it has left in the phone's preferences.
struct Run {
  explicit Run(PersistenceType type = PersistenceType::Disk, bool hasSlots = false) {
    LifecycleEventHandler::Reset();
    Native::Phone::Get().GetActivity()->DefineConstant("getAppVersion", "1.0");
    const auto global = MakeShared<Preferences>("game");
    Manager = MakeShared<PersistenceManager<WorldUserEntity>>(
        Configuration, global, NativePlatformContext::GetICloudPlugin(), nullptr, nullptr,
        MakeShared<AppTiming>(global), type, nullptr, hasSlots);
  }

  // Declared before Manager, which is given it, and therefore also destroyed after it.
  Shared<BackendConfigurationManager> Configuration = MakeRemoteConfiguration();
  Shared<PersistenceManager<WorldUserEntity>> Manager;
};

// Null when the key was never written, which is how the tests tell "not saved yet" from an empty
// record.
Text Stored(const char* key) { return Preferences(Collection).GetString(key, nullptr); }

void PassMinutes(double minutes) {
  // Sleep takes seconds. The game's time is held for a frame, so without the reset it would still
  // give the time before the sleep.
  Clock::Sleep(minutes * 60);
  TimeUtils::ResetEngineFrameNumber();
}

TEST("The user's record is new at the first start, is written at a pause or any save, and comes back") {
  {
    Run first;
    // The start writes the list of users but not the record itself, which waits for the first
    // save.
    CHECK(first.Manager->GetUserEntity()->LastSaveTimestamp == Noon);
    CHECK(Stored("PersistenceManager::AvailableUserIds") == R"(["0"])");
    CHECK(Stored("0").IsNull());

    // 65 minutes are 3,900,000 ms, which takes the save time from 1767268800000 to 1767272700000,
    // while the creation time stays.
    PassMinutes(65);
    LifecycleEventHandler::TriggerOnPauseActions();
    CHECK(Stored("0") == R"({"cVs":{},"rId":null,"fCT":1767268800000,"lST":1767272700000,"mSIA":5})");

    first.Manager->GetUserEntity()->RestoreId = "player";
    // No pause follows, so the next run can find "player" only because a save meant for the
    // backend writes to the disk too.
    first.Manager->Save(PersistenceType::Backend);
  }
  Run second;
  CHECK(second.Manager->GetUserEntity()->FirstCreatedTimestamp == Noon);
  CHECK(second.Manager->GetUserEntity()->RestoreId == "player");

  // Once cleared, neither a pause nor a fresh configuration may bring the record back.
  second.Manager->ClearPrefs();
  LifecycleEventHandler::TriggerOnPauseActions();
  ReceiveConfiguration("{}");
  CHECK(Stored("0").IsNull());
}

TEST("What can't be read never fails the start, and is kept aside") {
  // A text that is cut off, a JSON null, and a field of the wrong type. The same text also damages
  // the list of users, which has to be rebuilt.
  for (const char* damaged : {R"({"fCT":5,"cVs":{"gems")", "null", R"({"fCT":"early"})"}) {
    Preferences(Collection).Set("0", damaged);
    Preferences(Collection).Set("PersistenceManager::AvailableUserIds", damaged);
    Run run;
    run.Manager->Save(PersistenceType::Disk);
    // The time is the start's and not the 5 of the first damaged text, so nothing of a half-read
    // record is taken over.
    CHECK(FromJson<WorldUserEntity>(*Stored("0")).FirstCreatedTimestamp == Noon);
    CHECK(Stored("PersistenceManager::Unreadable.0") == damaged);
    CHECK(Stored("PersistenceManager::AvailableUserIds") == R"(["0"])");
  }
}

TEST("With several slots each user has a record, and the last one chosen is the next run's") {
  {
    Run run(PersistenceType::Disk, true);
    const auto anna = MakeShared<WorldUserEntity>();
    anna->RestoreId = "hers";
    CHECK(run.Manager->CreateNewUser("anna", anna));
    CHECK(run.Manager->CreateNewUser(std::string(32, 'b'), nullptr));
    // Null, empty, already taken, one character over the 32 that just passed, a letter outside
    // ASCII, and a name that begins like the manager's own keys, with which the records share the
    // collection.
    const Text unfit[] = {nullptr, "", "anna", std::string(33, 'b'), "zoé", "PersistenceManager1"};
    for (const Text& id : unfit) CHECK_MESSAGE(!run.Manager->CreateNewUser(id, nullptr), id);
    run.Manager->LoadUser("anna");
  }
  CHECK(Run(PersistenceType::Disk, true).Manager->GetUserEntity()->RestoreId == "hers");
  // Without slots the run goes back to user "0" whoever was chosen before, and stores that choice
  // as well.
  CHECK(Run(PersistenceType::Disk, false).Manager->GetUserEntity()->RestoreId.IsNull());
  CHECK(Stored("PersistenceManager::CurrentUserId") == "0");
}

TEST("A record that the cloud offers holds back the saves that would replace it") {
  Run run(PersistenceType::All, true);
  run.Manager->OnEntityDataValidation = [](Shared<WorldUserEntity> user) { return !user->RestoreId.IsNull(); };
  // The first text can't be parsed; the second can, but has no RestoreId and fails the validation.
  // Neither may block the saves.
  for (const char* refused : {"{", "{}"}) run.Manager->HandleCurrentIdStateConflict(refused);
  CHECK(!run.Manager->IsCloudStateOverrideBlocked());

  run.Manager->HandleCurrentIdStateConflict(R"({"rId":"elsewhere"})");
  // While the offer is open, a pause leaves "0" unwritten. The direct save to the disk further
  // down still goes through.
  LifecycleEventHandler::TriggerOnPauseActions();
  CHECK(!run.Manager->CreateNewUser("0", nullptr));
  CHECK(Stored("0").IsNull());
  run.Manager->Save(PersistenceType::Disk);
  CHECK(!Stored("0").IsNull());
}

TEST("A local collection that outlasts the global one was restored from the cloud") {
  CHECK(!Run(PersistenceType::All).Manager->WasRestoredFromCloud());
  CHECK(!Run(PersistenceType::All).Manager->WasRestoredFromCloud());
  Preferences("game").Clear();
  // The run of type Disk doesn't report the restore, and it doesn't use up the sign of it either:
  // the run after it still finds it.
  CHECK(!Run(PersistenceType::Disk).Manager->WasRestoredFromCloud());
  CHECK(Run(PersistenceType::All).Manager->WasRestoredFromCloud());
}

TEST("A fresh configuration makes the record ready for an upload at most every ten minutes, and writes nothing") {
  Run run;
  // Both times are held for the frame, so an exact comparison tells whether this very
  // configuration stamped the record.
  const auto isStampedAfter = [&](double minutes) {
    PassMinutes(minutes);
    ReceiveConfiguration("{}");
    return run.Manager->GetUserEntity()->LastSaveTimestamp == TimeUtils::GetCurrentTimeMillis();
  };
  // Stamped at minute 1. Minute 10 is only 9 minutes later and is passed over; minute 12 is 11
  // minutes later and is stamped again.
  CHECK(isStampedAfter(1));
  CHECK(!isStampedAfter(9));
  CHECK(isStampedAfter(2));
  CHECK(Stored("0").IsNull());
}

}  // namespace Corvane::Enterprise::PersistenceTest
