/*
 * Runs the compliance, play-time and user-support managers against a simulated phone. Receive
 * delivers a message as the phone would send it, and TakeTold hands back the calls the phone got
 * under one name, so each test alternates between the two directions. The managers are built
 * before the messages arrive, because they react to them. What a manager remembers between
 * messages is checked through its own getters or through the text its listeners build up.
 */
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/compliance/AntiAddictionManager.h"
#include "game/platform/compliance/ComplianceManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::World::ComplianceTest {

using namespace Testing;

TEST("Consents are collected when the phone is ready, and noted only after the listeners have heard") {
  StartPlugins();
  const auto preferences = MakeShared<Preferences>("game");
  ComplianceManager compliance(NativePlatformContext::GetCompliancePlugin(), preferences);
  std::string heard;
  // Registered before the phone is ready, so it waits for the message. The "late" one below comes
  // between readiness and collection and runs at once. The "too late" one comes after collection
  // was asked for and doesn't run.
  compliance.RegisterAndTriggerPreferenceCollectionReadyDelegate([&] { heard += "early "; });
  // Reads the stored flag to show the order of steps: at the first message it is still false, so
  // the listener hears "first", and by the second it is set. Storing the flag before telling the
  // listeners would give "again" twice.
  compliance.RegisterUserCompliancePreferencesCollectedDelegate(
      [&] { heard += preferences->GetBool("ComplianceManager.InitialCollected", false) ? "again " : "first "; });

  Receive("_OnCompliancePreferenceCollectionReady");
  compliance.RegisterAndTriggerPreferenceCollectionReadyDelegate([&] { heard += "late "; });
  compliance.CollectUserCompliancePreferences();
  CHECK(TakeTold("collect") == "getComplianceManagerWrapper.collectUserCompliancePreferences()");
  compliance.RegisterAndTriggerPreferenceCollectionReadyDelegate([&] { heard += "too late "; });

  Receive("_OnUserCompliancePreferencesCollected");
  Receive("_OnUserCompliancePreferencesCollected");
  CHECK(heard == "early late first again ");
}

TEST("Transitions are told only where play time is limited, as interruptible when a pair matches") {
  StartPlugins();
  GameAntiAddictionManager game(NativePlatformContext::GetAntiAddictionPlugin());
  AntiAddictionManager manager(NativePlatformContext::GetAntiAddictionPlugin());
  game.DoAntiAddictionCheck("state1", "state2");
  // One message switches on both managers. The silence checked below covers two cases: the game's
  // manager asked before this message, and the plain manager asked after it but without a table of
  // transitions.
  Receive("_AASEnabled", "true");
  manager.OnTransition("Map", "Shop");
  CHECK(TakeTold("onGameTransition") == "");

  const auto transitions = MakeShared<AntiAddictionStateTransitions>();
  // The star matches any target state, so Map to Shop is told as 1, while Shop to Map has no pair
  // and is told as 2. The game's manager gets no table here and still tells 1 for that same
  // transition.
  transitions->AddInterruptibleTransition("Map", "*");
  manager.SetAntiAddictionStateTransitions(transitions);
  manager.OnTransition("Map", "Shop");
  manager.OnTransition("Shop", "Map");
  game.DoAntiAddictionCheck("Shop", "Map");
  CHECK(TakeTold("onGameTransition") == "onGameTransition(1)\nonGameTransition(2)\nonGameTransition(1)");
}

TEST("Whether a support message waits is remembered until the phone tells, or its pages are opened") {
  const auto configuration = MakeRemoteConfiguration(R"({"activeEventGroups":["app-features"]})");
  BigQueryManager analytics(NativePlatformContext::GetBigQueryPlugin(), configuration);
  Native::Service& phone = Native::Phone::Get().Provide("getUserSupportBinding");
  phone.DefineConstant("isMessagePending", true);
  UserSupportManager support(NativePlatformContext::GetUserSupportPlugin());
  CHECK(!support.IsMessagePending());
  // Even with both constants true the answer stays false, because asking the manager doesn't read
  // the phone again. Opening the support pages does, which is why the answer turns true after
  // ShowCenter.
  phone.DefineConstant("isAvailable", true);
  CHECK(!support.IsMessagePending());

  support.ShowCenter("settings");
  CHECK(
      TakeTold("addBqEvent").starts_with(R"(addBqEvent({"gid":"app-features","eid":"support-click","p2":"settings")"));
  CHECK(support.IsMessagePending());

  // Optional, so that a listener that was never called can be told from one that was called with
  // false.
  std::optional<bool> told;
  Connection changed = support.OnSupportMessagePending.Add([&](bool isPending) { told = isPending; });
  Receive("_OnUserSupportMessagePendingChange", "false");
  CHECK((told == false && !support.IsMessagePending()));
  // The phone's constant is still true, so opening the message replaces the false that the phone
  // has just sent.
  support.ShowPendingMessage();
  CHECK(support.IsMessagePending());
}

}  // namespace Corvane::World::ComplianceTest
