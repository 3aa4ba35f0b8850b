/*
 * Follows an analytics event from its builder to the transport, as one line of JSON. KeptCalls
 * takes the transport's place where the number of calls matters, and PostedEvents serves where the
 * line alone does. The transport and the active groups are set through static methods of the
 * builder and so are shared by all events. A virtual clock makes the stamps exact.
 */
#include "engine/core/Clock.h"
#include "engine/device/Machine.h"
#include "engine/json/JsonValue.h"
#include "game/platform/events/BigQueryEventBuilder.h"
#include "game/platform/plugins/BigQueryPlugin.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise::EventLineTest {

using namespace Testing;

/// Keeps each call as a list of its lines.
class KeptCalls : public IBigQueryPlugin {
 public:
  static Shared<KeptCalls> Install() {
    auto plugin = MakeShared<KeptCalls>();
    BigQueryEventBuilder::SetBigQueryPlugin(plugin);
    return plugin;
  }

  // A single event is kept as a list of one, so Calls[i][j] is line j of call i, whichever way it
  // was sent.
  void AddEvent(std::string_view data) override { Calls.Add({std::string(data)}); }
  void AddEvents(const List<std::string>& data) override { Calls.Add(data); }

  List<List<std::string>> Calls;
};

// The third argument sends the event whether or not its group is active, and the fourth becomes
// "immediate" in the line.
BigQueryEventBuilder Always(const char* eventId) { return BigQueryEventBuilder::Create("g", eventId, true, false); }

TEST("An event reaches the transport as its exact line, stamped when it is added") {
  auto plugin = KeptCalls::Install();
  // The clock starts one second before the expected stamp: 1717999999000 plus the 1000 ms slept
  // gives 1718000000000, so the stamp comes from Add and not from Create. Two hours of zone are
  // 7200000 ms.
  Clock::UseVirtual(DateTime::FromUnixMilliseconds(1717999999000), 1.0 / 60, TimeSpan::FromHours(2));
  auto builder = BigQueryEventBuilder::Create("session", "new-session", true, true).SetElapsedTime(0);
  Clock::Sleep(1);
  builder.Add();

  REQUIRE(plugin->Calls.Count() == 1);
  CHECK(plugin->Calls[0][0] == R"({"gid":"session","eid":"new-session","res":0,"wifi":2,"rts":1718000000000,)"
                               R"("rtzo":7200000,"oDE":false,"immediate":true})");
}

TEST("Slots keep their order, absent ones are left out, and the stamp tells network and zone") {
  PostedEvents posted;
  Clock::UseVirtual(DateTime::FromUnixMilliseconds(5), 1.0 / 60, TimeSpan::FromHours(-3.5));

  Machine::PretendReachability(Reachability::None);
  // The setters run against the order of the line, which must not follow them. Zeros are written,
  // since only slots never set are left out. Custom data is text within the line, so its own
  // quotes and backslashes are escaped once more. The zone of -3.5 hours gives -12600000 ms.
  auto builder = Always("e").SetCustomData(R"({"a":"\"b"})").SetP5("é\t\n\\\x01").SetP4(INT64_MIN).SetP3(0);
  builder.SetP2("").SetP1("one").SetElapsedTime(-1).SetOnDemand(true).SetImmediate(true);
  builder.Add();
  CHECK(posted.Take() == R"({"gid":"g","eid":"e","res":-1,"p1":"one","p2":"","p3":0,"p4":-9223372036854775808,)"
                         R"("p5":"é\t\n\\\u0001","data":"{\"a\":\"\\\"b\"}","wifi":0,"rts":5,"rtzo":-12600000,)"
                         R"("oDE":true,"immediate":true})");

  Machine::PretendReachability(Reachability::CarrierNetwork);
  // A null id is written as null, but a null slot is taken out again, even after it held a value.
  Always(nullptr).SetP1("one").SetP1(nullptr).Add();
  CHECK(posted.Take() == R"({"gid":"g","eid":null,"wifi":1,"rts":5,"rtzo":-12600000,"oDE":false,"immediate":false})");
}

TEST("A very long line is written whole") {
  PostedEvents posted;
  const std::string quotes(300'000, '"');
  Always("long").SetCustomData(quotes).Add();
  // Each quote is escaped into two characters, so 300,000 of them need more than 600,000. The
  // second event adds p2 to show that what follows such a long slot is still intact.
  CHECK(posted.Take().size() > 2 * quotes.size());

  Always("long").SetP1(quotes).SetP2("end").Add();
  const std::string line = posted.Take();
  CHECK((JsonValue::Parse(line).ToText() == line));
  CHECK(line.find(R"(\"","p2":"end","wifi")") != line.npos);
}

TEST("Whether an on-demand event is sent is settled when it is created") {
  auto plugin = KeptCalls::Install();
  // Its group isn't active yet, which settles that it is dropped. Neither activating the group nor
  // SetOnDemand(false) brings it back. In the same way "late" is sent even though the groups are
  // emptied before its Add.
  auto early = BigQueryEventBuilder::Create("g", "early", false, false);
  BigQueryEventBuilder::SetActiveGroupIds({"g"});
  auto late = BigQueryEventBuilder::Create("g", "late", false, false);
  // Group ids are compared with their case, so "G" is not covered by the active "g".
  BigQueryEventBuilder::Create("G", "other", false, false).Add();

  early.SetP1("dropped").SetOnDemand(false).Add();
  CHECK(plugin->Calls.IsEmpty());

  BigQueryEventBuilder::SetActiveGroupIds({});
  late.Add();
  REQUIRE(plugin->Calls.Count() == 1);
  CHECK(plugin->Calls[0][0].ends_with(R"("oDE":true,"immediate":false})"));
}

TEST("A batch hands its lines over in one call, in order, and ends") {
  auto plugin = KeptCalls::Install();
  { BigQueryEventBatch empty; }
  {
    // Holds back the lines added while it lives and hands them over when it ends. The empty batch
    // above makes no call, and neither does SendBatch below with nothing waiting, so two calls
    // remain: the pair and "third".
    BigQueryEventBatch batch;
    Always("first").Add();
    Always("second").Add();
    CHECK(plugin->Calls.IsEmpty());
  }
  Always("third").Add();
  BigQueryEventBuilder::SendBatch();

  REQUIRE(plugin->Calls.Count() == 2);
  REQUIRE(plugin->Calls[0].Count() == 2);
  CHECK(plugin->Calls[0][1].starts_with(R"({"gid":"g","eid":"second")"));
  CHECK(plugin->Calls[1][0].starts_with(R"({"gid":"g","eid":"third")"));
}

}  // namespace Corvane::Enterprise::EventLineTest
