/*
 * Checks how AndroidPluginManager calls methods on objects that it gets from the phone by the name
 * of a getter. The tests define those getters and methods as lambdas on a simulated phone, and
 * read its log of calls to see what was really asked.
 */
#include "game/platform/bridge/AndroidPluginManager.h"

#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise {

using namespace Testing;
using Native::NativeError;
using Native::Phone;
using Native::Service;

TEST("A getter is asked until it gives an object, which then serves every call") {
  // Empty at first and captured by reference, so the assignment below changes what the getter
  // gives.
  Shared<Service> answer;
  Phone::Get().GetActivity()->Define("getLamp", [&] { return answer; });
  auto& bridge = AndroidPluginManager::Instance();
  CHECK_THROWS_WITH_AS(bridge.CallAnActivityRef("getLamp", "dim", 0.5f), "Argument 'obj' must not be null",
                       ArgumentNullError);

  answer = MakeShared<Service>("getLamp");
  answer->Define("dim", [](float level) { return level < 1; });
  answer->Define("burnOut", [] { throw NativeError("Bang"); });
  CHECK_THROWS_WITH_AS(bridge.CallAnActivityRef("getLamp", "burnOut"), "Bang", NativeError);
  CHECK(bridge.CallAnActivityRef<bool>("getLamp", "dim", 0.5f));
  // The getter was asked twice: the null of the first call was not kept, the object of the second
  // was.
  CHECK(TakeTold() == "getLamp()\ngetLamp()\ngetLamp.burnOut()\ngetLamp.dim(0.5)");

  SUBCASE("and a call with another name, other arguments or another result fails") {
    CHECK_THROWS_AS(bridge.CallAnActivityRef("getLamp", "shine"), NativeError);
    // An int doesn't stand in for the float that the method takes.
    CHECK_THROWS_AS(bridge.CallAnActivityRef("getLamp", "dim", 1), NativeError);
    CHECK_THROWS_AS(bridge.CallAnActivityRef("getLamp", "dim"), NativeError);
    CHECK_THROWS_AS(bridge.CallAnActivityRef<int>("getLamp", "dim", 0.5f), NativeError);
  }
}

TEST("An array from the phone is the caller's own copy, or absent") {
  List<float> samples = nullptr;
  Phone::Get().Provide("getAudioManager").Define("getData", [&] { return samples; });
  auto fetch = [] {
    return AndroidPluginManager::Instance().CallAnActivityRefGetArray<List<float>>("getAudioManager", "getData");
  };
  CHECK(fetch().IsNull());

  samples = {0.25f, -1};
  List<float> fetched = fetch();
  // Emptying the phone's list would empty the fetched one too if they shared their items.
  samples.Clear();
  CHECK(fetched.Items() == std::vector<float>{0.25f, -1});
}

}  // namespace Corvane::Enterprise
