/*
 * Sends loads through a throttler with two slots and watches, frame by frame, which of them begin,
 * wait or end. The tests count on the order of the calls: the first two loads take the slots, and
 * later ones wait until a slot is given back, by success or by failure.
 */
#include "game/platform/assets/AssetLoadThrottler.h"

#include "tests/game/platform/assets/AssetStage.h"

namespace AssetLoadThrottlerTest {

using namespace Testing;
using Corvane::World::AssetLoadThrottler;

/// Four postcards in as many bundles, and two slots.
struct Stage : AssetStage {
  static constexpr const char* Card = R"({"is": "Postcard"})";
  Stage() : AssetStage({{"a/card.json", Card}, {"b/card.json", Card}, {"c/card.json", Card}, {"d/card.json", Card}}) {}

  Task<Ref<Postcard>> Load(const std::string& folder, std::stop_token token = {}) const {
    return Throttler->LoadAsync<Postcard>(Loader, AssetReference::To(folder + "/card"), token);
  }

  Shared<AssetLoader> Loader = NewLoader();
  Shared<AssetLoadThrottler> Throttler = MakeShared<AssetLoadThrottler>(2);
};

TEST("Loads beyond the slots wait for an earlier one, and one that is cancelled meanwhile never begins") {
  const Stage stage;
  std::stop_source scrolledAway;
  const auto a = stage.Load("a"), b = stage.Load("b"), c = stage.Load("c", scrolledAway.get_token()),
             d = stage.Load("d");
  scrolledAway.request_stop();
  CHECK(c.IsCancelled());

  while (!a.IsDone()) Step();
  CHECK(!d.IsDone());
  Step(10);
  CHECK((b.GetResult() && d.GetResult()));
  // The bundle was not opened either, so the cancelled load did more than hide its result.
  CHECK(!stage.Manager->GetLoadedBundles().Contains("c"));
}

TEST("A load that fails gives its slot back") {
  Stage stage;
  stage.Loader->Dispose();
  // Three failures for two slots: if a failed load kept its slot, the third would wait and the
  // load below would not begin.
  for (int i = 0; i < 3; ++i) CHECK_THROWS_AS(stage.Load("a").GetResult(), ObjectDisposedError);

  stage.Loader = stage.NewLoader();
  const auto a = stage.Load("a");
  Step(10);
  CHECK(a.IsSucceeded());
}

TEST("A throttler that is disposed and dropped lets running loads end, and cancels the rest") {
  Stage stage;
  const auto a = stage.Load("a"), b = stage.Load("b"), c = stage.Load("c");
  stage.Throttler->Dispose();
  CHECK(c.IsCancelled());
  CHECK_THROWS_AS(stage.Load("d").GetResult(), ObjectDisposedError);

  // The running loads have to finish although the test no longer holds the throttler.
  stage.Throttler = nullptr;
  Step(10);
  CHECK((a.GetResult() && b.GetResult()));
}

}  // namespace AssetLoadThrottlerTest
