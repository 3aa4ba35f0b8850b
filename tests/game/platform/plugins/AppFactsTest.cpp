/*
 * Checks which of the phone's answers are kept and which are asked for again, and how store and
 * publisher ids are turned into the kind of build. Answers are replaced between the questions, so
 * a kept value shows itself by not following the change.
 */
#include "engine/core/Frame.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise {

namespace {

// A null answer stands for a phone that has nothing to say.
void AnswerFact(const char* method, const char* answer) {
  Native::Phone::Get().GetActivity()->DefineConstant(method, Text(answer));
}

}  // namespace

TEST("A version is asked until it isn't blank, a language until there is one, the user's id always") {
  // The version skips null and the blank and stays at "first". The language already settles for
  // the blank, and the user's id follows to "second".
  for (const char* answer : {static_cast<const char*>(nullptr), " ", "first", "second"}) {
    for (const char* method : {"getAppVersion", "getAppLanguage", "getUid"}) AnswerFact(method, answer);
    AppPlugin::GetAppVersion();
    AppPlugin::GetAppLanguage();
    AppPlugin::GetUid();
  }
  CHECK(AppPlugin::GetAppVersion() == "first");
  CHECK(AppPlugin::GetAppLanguage() == " ");
  CHECK(AppPlugin::GetUid() == "second");
}

TEST("An unknown store group fails every question until the phone names a known one") {
  for (const char* id : {"GooglePlay", "", static_cast<const char*>(nullptr)}) {
    AnswerFact("getStoreGroup", id);
    CHECK_THROWS_AS(Publishing::IsChina(), InvalidOperationError);
    // Even an empty list of groups throws, because the group is resolved before it is compared.
    CHECK_THROWS_AS(Publishing::IsStoreGroupAnyOf({}), InvalidOperationError);
  }
  AnswerFact("getStoreGroup", "chinageneral");
  CHECK(Publishing::IsChina());
  // The known group is kept from its first reading, so this later answer changes nothing.
  AnswerFact("getStoreGroup", "googleplay");
  CHECK(Publishing::GetGroup() == StoreGroup::ChinaAndroid);
}

TEST("Store and publisher ids give the kind of build") {
  struct Case {
    const char* StoreId;
    const char* PublisherId;
    StoreGroup Group;
    Publisher Owner;
    bool IsCustom;
    bool IsSubscriptionBased;
  };
  // The last row's publisher id gives the same owner as the empty id of the first, yet the build
  // counts as custom: that depends on there being an id, not on the owner.
  const Case cases[] = {
      {"googleplay", "", StoreGroup::GooglePlay, Publisher::Corvane, false, false},
      {"googlepc", "PMK", StoreGroup::GooglePlayPc, Publisher::Pinemark, true, false},
      {"amazonkids", "quenby", StoreGroup::AmazonKids, Publisher::Ostrel, true, true},
      {"ghuawei", "Lunaris", StoreGroup::Huawei, Publisher::Corvane, true, false},
  };
  for (const Case& row : cases) {
    // Group and publisher are kept once read, so without this reset the first row would answer for
    // the others.
    Frame::Reset();
    AnswerFact("getStoreGroup", row.StoreId);
    AnswerFact("getPublisherId", row.PublisherId);
    CHECK(Publishing::GetGroup() == row.Group);
    CHECK(Publishing::GetPublisher() == row.Owner);
    CHECK(Publishing::IsCustomBuild() == row.IsCustom);
    CHECK(Publishing::IsSubscriptionBasedGroup() == row.IsSubscriptionBased);
  }
}

}  // namespace Corvane::Enterprise
