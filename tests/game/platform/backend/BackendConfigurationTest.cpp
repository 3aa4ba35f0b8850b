/*
 * Feeds JSON documents to a BackendConfigurationManager, as messages of a simulated phone or as
 * its cached text, and checks what its listeners are told. In most tests a Listeners object writes
 * what it hears into one string, so a single comparison covers values and order alike. A document
 * received while running is parsed in the background and delivered in a later frame, which is why
 * the tests step frames by hand. A cached document answers during registration. PostedEvents
 * collects the error reports, which are then counted by a piece of their text.
 */
#include <sys/resource.h>

#include "engine/core/Background.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/run/CommandLine.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "tests/native/desktop/DesktopStage.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::BackendConfigurationTest {

using namespace Testing;

/// Two views of one document.
struct Prices {
  int Value = 0;
  // The initialiser runs wherever the record is constructed, so it shows which thread did the
  // parsing.
  bool WasReadOnMainThread = IsMainThread();

  template <class Json>
  void Members(Json& json) {
    json("price", Value);
  }
};

struct Gifts {
  // A document without the key leaves this 0 in place and is not an error: {"price":8} makes a
  // Gifts listener hear 0.
  int Value = 0;

  template <class Json>
  void Members(Json& json) {
    json("gift", Value);
  }
};

struct Listeners : SharedObject {
  // The "done" listener is added before those of the record types, yet it is heard after them,
  // because the manager raises this event once the records are delivered.
  explicit Listeners(const Text& cached = nullptr) : Manager(MakeRemoteConfiguration(cached)) {
    Manager->OnNewConfigurationDownload.Add([this] { Heard += "done "; }).Keep();
  }

  // Returns whether a record was there to deliver at once; in that case the handler has already
  // run when this returns. The name is captured by copy, since later documents call the handler
  // again.
  template <class Record>
  bool Listen(std::string name) {
    return Manager->RegisterAndTriggerConfigurationChanged<Record>(
        this, [this, name](Shared<Record> record) { Heard += name + std::to_string(record->Value) + " "; });
  }

  std::string Take() { return std::exchange(Heard, ""); }

  Shared<BackendConfigurationManager> Manager;
  std::string Heard;
};

// Counts by recursion, going on one character after the start of each hit, so overlapping hits
// count too: "aa" is in "aaa" twice. The part must not be empty.
int CountOf(std::string_view part, std::string_view text) {
  const size_t place = text.find(part);
  return place == text.npos ? 0 : 1 + CountOf(part, text.substr(place + 1));
}

TEST("Fresh documents reach the listeners in the order of arrival, of types and of registration") {
  // A cached text of nothing but white space counts as no document, so the manager isn't ready and
  // the registrations below return false.
  Listeners game(" \n");
  CHECK(!game.Manager->GetReady());
  CHECK(!game.Listen<Prices>("a"));
  CHECK(!game.Listen<Gifts>("b"));
  CHECK(!game.Listen<Prices>("c"));

  // A parse takes a frame, and the second begins only when the first is delivered.
  Native::Phone::Get().Send("_OnFreshGridDataDownload", R"({"price":1,"gift":2})");
  Receive("_OnFreshGridDataDownload", R"({"price":3,"gift":4})");
  CHECK(game.Take() == "");
  Step();
  // Types go in the order of their first registration and listeners within their type, so "c"
  // comes before "b" although it was registered last.
  CHECK(game.Take() == "a1 c1 b2 done ");
  Step();
  CHECK(game.Take() == "a3 c3 b4 done ");
  CHECK(game.Manager->GetReady());

  Shared<Prices> late;
  CHECK(game.Manager->RegisterAndTriggerConfigurationChanged<Prices>(&game,
                                                                     [&](Shared<Prices> prices) { late = prices; }));
  CHECK(late->Value == 3);
  CHECK(!late->WasReadOnMainThread);
}

TEST("A listener ends with its owner") {
  Listeners game;
  auto other = MakeShared<Listeners>();
  // The owner is "other" while the handler writes into "game", so a call made after the owner's
  // end would show up in the text.
  game.Manager->RegisterAndTriggerConfigurationChanged<Prices>(&*other, [&](Shared<Prices>) { game.Heard += "late "; });
  other = nullptr;
  ReceiveConfiguration(R"({"price":1})");
  CHECK(game.Take() == "done ");
}

TEST("The cached document answers at once, and the default only where there is none") {
  for (const char* cached : {R"({"price":1})", ""}) {
    MakeRemoteConfiguration(cached);
    // Built by hand because this test needs a default document as the third argument.
    BackendConfigurationManager manager(NativePlatformContext::GetGridPlugin(), nullptr, R"({"price":9})");
    int price = 0;
    CHECK(manager.RegisterAndTriggerConfigurationChanged<Prices>(&manager,
                                                                 [&](Shared<Prices> held) { price = held->Value; }));
    // The first character is zero only for the empty text, so the cached document must give 1 and
    // the missing one the default's 9.
    CHECK(price == (*cached ? 1 : 9));
  }
}

TEST("A broken document is reported for each type that it is broken for, which keeps the record that it had") {
  Listeners game(R"({"price":1,"gift":2})");
  game.Listen<Prices>("a");
  game.Listen<Gifts>("b");
  CHECK(game.Take() == "a1 b2 ");

  PostedEvents posted;
  // Stops just before the parser's own words, so that one text matches the reports of all the
  // broken documents.
  const char* report = R"({"gid":"backend-config","eid":"parse-error","p1":"grid","p2":"JsonError: )";
  for (const char* broken : {"", "null", "[]", R"({"price":5,"gift":6)"}) {
    ReceiveConfiguration(broken);
    CHECK(game.Take() == "done ");
    // Two registered types make two reports, and "done" is raised even though no record came of
    // the document.
    CHECK(CountOf(report, posted.Take()) == 2);
  }

  // Only the price has the wrong type, so Gifts goes on to 7 while Prices keeps 1, which the new
  // listener "c" is then given.
  ReceiveConfiguration(R"({"price":"free","gift":7})");
  CHECK(game.Take() == "b7 done ");
  CHECK(CountOf(report, posted.Take()) == 1);
  CHECK(game.Listen<Prices>("c"));
  CHECK(game.Take() == "c1 ");
  CHECK(posted.Take() == "");

  ReceiveConfiguration(R"({"price":8})");
  CHECK(game.Take() == "a8 c8 b0 done ");
}

TEST("Pop-ups of kinds that only newer versions know cost their own entries, not what is for sale") {
  const auto read = [](const std::string& popUps) {
    // The group's name holds an escaped quote and a bracket. Code that looks for the end of an
    // array must skip strings as a whole, or it would stop here.
    const auto manager = MakeRemoteConfiguration(R"({"ext":{"sIts":[{"iId":"farm"}]},"activeEventGroups":["a\"]"],
      "cq":{"mpbc":{"masterPopupConfigurations":[)" +
                                                 popUps + "]}}}");
    Shared<CommonBackendConfiguration> record;
    manager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(&*manager, [&](auto r) { record = r; });
    REQUIRE(record);
    CHECK(record->Ext->IapPacks[0]->Id == "farm");
    std::string ids;
    for (const auto& popUp : record->_configQ->_masterPopupBackendConfiguration->_masterPopupConfigurations)
      ids += *popUp->_id;
    return ids;
  };
  // The unknown entry has brackets within its strings and names its type only after another
  // member, so neither counting brackets nor looking at the first key is enough to cut it out.
  const std::string known = R"({"_type":"Iap","id":"known"})", unknown = R"({"id":"}","_type":"Parade","x":["]"]})";
  CHECK(read(unknown) == "");
  CHECK(read(unknown + "," + known) == "known");
  CHECK(read(known + " , " + unknown + " ") == "known");
  CHECK(read(unknown + "," + known + "," + unknown + "," + known) == "knownknown");

  rusage before, after;
  getrusage(RUSAGE_SELF, &before);
  std::string parade = known;
  // Each round adds 38 characters, about 300 kilobytes in all. Copying a text of that size 8000
  // times would come to some 2.4 gigabytes.
  for (int i = 0; i < 8000; ++i) parade += "," + unknown;
  CHECK(read(parade) == "known");
  getrusage(RUSAGE_SELF, &after);
  // ru_maxrss is the peak so far and doesn't fall when memory is freed, so the difference is how
  // far the reading raised that peak.
  CHECK(after.ru_maxrss - before.ru_maxrss < 500'000);  // kilobytes, where a copy for each would take millions
}

TEST("A document that no record comes of doesn't become the held one") {
  Listeners game;
  PostedEvents posted;
  ReceiveConfiguration(R"({"price":1)");
  CHECK(!game.Manager->GetReady());
  // One report comes even though no type is registered yet.
  CHECK(CountOf("parse-error", posted.Take()) == 1);

  ReceiveConfiguration(R"({"price":1,"gift":2})");
  game.Listen<Prices>("a");
  ReceiveConfiguration("[]");
  ReceiveConfiguration(R"({"price":"free","gift":7})");
  game.Listen<Gifts>("b");
  // Of the last document only the broken Prices was asked for, so no record came of it and it was
  // not kept. Gifts, registered afterwards, is therefore read from the earlier document and gets
  // 2, not 7.
  CHECK(game.Take() == "done done a1 done done b2 ");
}

TEST("After a restart the last good document serves the type that the cached one is broken for") {
  const auto run = [](const char* fresh) {
    WriteFile(Native::DesktopPhone::GetFolder() / "fresh.json", fresh);
    RestartOnDesktop(R"({"freshConfiguration":"fresh.json"})");
    NativePlatformContext::Init();
    const auto manager = MakeShared<BackendConfigurationManager>(NativePlatformContext::GetGridPlugin(), nullptr);
    PostedEvents posted;
    std::string heard;
    const auto listener = [&](auto record) { heard += std::to_string(record->Value) + " "; };
    manager->RegisterAndTriggerConfigurationChanged<Prices>(&*manager, listener);
    manager->RegisterAndTriggerConfigurationChanged<Gifts>(&*manager, listener);
    // Taken before messages may arrive, so it holds only what was stored by earlier runs; the
    // fresh document serves the next run.
    const std::string atStart = heard;
    NativePlatformContext::StartSendingMessages();
    Step(2);
    return atStart;
  };
  run(R"({"price":1,"gift":2})");
  CHECK(run(R"({"price":"free","gift":7})") == "1 2 ");
  // The second run stored a document with a bad price, so the third start takes gift 7 from it and
  // falls back to price 1 from the one before.
  CHECK(run("") == "1 7 ");
}

TEST("A parse that is under way serves new listeners of its types, but no new type") {
  Listeners game(R"({"price":1,"gift":2})");
  // Makes Prices part of the parse that is held below, though nobody listens to it yet.
  game.Manager->RegisterConfigurationType<Prices>();
  Background::Hold();
  ReceiveConfiguration(R"({"price":3,"gift":4})");
  game.Listen<Prices>("a");
  game.Listen<Gifts>("b");

  Background::Release();
  Step();
  game.Listen<Gifts>("c");
  // Both listeners first hear the cached values. The held parse knows only Prices, so "a" hears 3,
  // while Gifts stays at 2 even for "c", which comes after the delivery.
  CHECK(game.Take() == "a1 b2 a3 done c2 ");
}

TEST("A listener's error is reported and ends that delivery, but not the next") {
  Listeners game(R"({"price":13})");
  PostedEvents posted;
  // During registration the error is both reported and passed on to the caller.
  CHECK_THROWS_AS(game.Manager->RegisterAndTriggerConfigurationChanged<Prices>(&game,
                                                                               [](Shared<Prices> prices) {
                                                                                 if (prices->Value == 13)
                                                                                   throw ArgumentError("unlucky");
                                                                               }),
                  ArgumentError);
  CHECK(CountOf(R"("eid":"apply-error","p1":"grid","p2":"ArgumentError: unlucky)", posted.Take()) == 1);
  ExpectError("unlucky");
  game.Listen<Gifts>("b");

  ReceiveConfiguration(R"({"price":13,"gift":1})");
  CHECK(CountOf("apply-error", posted.Take()) == 1);
  CHECK(TakeErrors().size() == 2);  // the report, and the error itself at the barrier
  ReceiveConfiguration(R"({"price":14,"gift":2})");
  // The delivery with 13 stopped at the throwing listener, so neither "b1" nor its "done" is here.
  // The listener stays registered, and with 14 it lets the delivery run through.
  CHECK(game.Take() == "b0 b2 done ");
}

TEST("The signature constant comes from a file at the start, and a faulty one is not quoted") {
  CHECK(BackendSettings::OfThisStart().AppSignatureMagic == "");

  const std::string file = Paths::GetPersistent() / "signature";
  const std::string secret = "01234567-89ab-cdef-0123-456789ABCDEF";
  WriteFile(file, secret + "\n");
  CommandLine::Apply({"--signature", file});
  CHECK(BackendSettings::OfThisStart().AppSignatureMagic == secret);

  WriteFile(file, "{" + secret + "}");
  // The whole message is compared, so quoting the file's content in it would fail this check.
  CHECK_THROWS_WITH(CommandLine::Apply({"--signature", file}),
                    "--signature: the file must hold one GUID, grouped 8-4-4-4-12");
}

}  // namespace Corvane::Enterprise::BackendConfigurationTest
