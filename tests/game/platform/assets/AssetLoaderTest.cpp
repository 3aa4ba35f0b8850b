/*
 * Exercises loaders that share one asset manager, and judges them by which bundles are open and
 * which assets are still alive. A load opens the asset's bundle and those it depends on, and
 * records the loader as an owner. A bundle closes when its last owner has let go, and a Ref to an
 * asset from it then turns false. The same rule is tried with loads in the background, which Step
 * carries on, with failing and cancelled ones, and at the end with random mixtures of them.
 */
#include <random>

#include "engine/assets/BundleFile.h"
#include "engine/core/Format.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "game/platform/assets/AssetManagerUtil.h"
#include "tests/game/platform/assets/AssetStage.h"

namespace Testing {
namespace {

/// Two places that share their pictures, one of them in a circle with a third.
const BakedContent::Files placeFiles = {
    {"art/sun.svg", BakedContent::PlainPicture(4, 4, "red")},
    {"beach/card.json", R"({"is": "Postcard", "picture": "art/sun"})"},
    {"beach/hut.json", R"({"name": "Hut"})"},
    {"hill/card.json", R"({"is": "Postcard", "picture": "art/sun", "answer": "vale/card"})"},
    {"vale/card.json", R"({"is": "Postcard", "answer": "hill/card"})"},
    {"lost/card.json", R"({"is": "Postcard", "picture": "art/sun"})"},
};

/// The file of the bundle "lost" is not there.
struct Places : AssetStage {
  // The catalog still knows the bundle; only its file is missing, so a load gets as far as trying
  // to open it.
  Places() : AssetStage(placeFiles) { std::filesystem::remove(Content.GetBundlePath("lost")); }

  const AssetReference Beach = AssetReference::To("beach/card");
  const AssetReference Hut = AssetReference::To("beach/hut");
  const AssetReference Hill = AssetReference::To("hill/card");
  const AssetReference Lost = AssetReference::To("lost/card");
  const Shared<AssetLoader> Ann = NewLoader();
  const Shared<AssetLoader> Bob = NewLoader();
};

using Names = AssetStage::Names;

}  // namespace

TEST("a bundle stays open until the last owner has let go of the last asset that needs it") {
  Places places;
  const Ref<Postcard> beach = places.Ann->Load<Postcard>(places.Beach);
  const Ref<Sprite> sun = beach->Picture;
  CHECK(places.Ann->Load<Postcard>(places.Beach) == beach);
  CHECK(places.Bob->Load<Postcard>(places.Beach) == beach);
  CHECK(places.Bob->Load<Postcard>(places.Hill)->Picture == sun);
  // Hill brings in art for its picture and vale for its answer; vale points back at hill, and the
  // circle must not keep the load from ending.
  CHECK(places.GetOpen() == Names{"art", "beach", "hill", "vale"});

  // Enough for Ann, though she has loaded the card twice: an owner counts once for an asset.
  places.Ann->Unload(places.Beach);
  CHECK(beach);
  places.Bob->Unload(places.Beach);
  CHECK(!beach);
  CHECK(sun);
  places.Bob->Dispose();
  CHECK(!sun);
  CHECK(places.GetOpen().empty());
}

TEST("misuse is refused with its reason and changes nothing") {
  Places places;
  const std::string guid(places.Beach.GetRuntimeKey());
  // Owner 9 has loaded nothing, and the bundle named is art, which the card needs, rather than
  // beach.
  const auto refusal = [&](const char* state, const char* bundle) {
    return Format("Trying to unload an {0} bundle '{1}' for '{2}' for owner 9!", state, bundle, guid);
  };

  // Three states follow in turn: art is closed; then the hut has opened it, but nobody has the
  // card; then Ann has the card, but 9 does not.
  CHECK_THROWS_WITH(places.Manager->Unload(places.Beach, 9), refusal("unloaded", "art").c_str());
  places.Ann->Load<Template>(places.Hut);
  CHECK_THROWS_WITH(places.Manager->Unload(places.Beach, 9), refusal("empty references", "art").c_str());
  places.Ann->Load<Postcard>(places.Beach);
  CHECK_THROWS_WITH(places.Manager->Unload(places.Beach, 9), refusal("unowned", "art").c_str());
  CHECK_THROWS_WITH(places.Bob->Unload(places.Beach), ("Asset '" + guid + "' not loaded!").c_str());
  CHECK_THROWS_AS(places.Manager->CancelLoadAsync(places.Beach, 9), InvalidOperationError);
  CHECK_THROWS_WITH(places.Manager->CancelLoadAllAsync(places.Beach, 9),
                    "_asyncLoadingAllAssets does not contain 'beach'. "
                    "Bundle either already loaded or never started loading.");
  CHECK(places.GetOpen() == Names{"art", "beach"});

  places.Bob->Dispose();
  places.Bob->Dispose();
  CHECK_THROWS_WITH_AS(places.Bob->Load<Postcard>(places.Beach), "AssetLoader: 2", ObjectDisposedError);
  CHECK(ErrorOf(places.Bob->LoadAsync<Postcard>(places.Beach)) == "AssetLoader: 2");

  CHECK_THROWS_AS(MakeShared<AssetManager>(AssetManager::Parameters{}), InvalidOperationError);
  CHECK_THROWS_WITH(MakeShared<AssetManager>(AssetManager::Parameters{._assetCatalogData = {"Some/Other.asset"}}),
                    "AssetCatalog failed to load. Parameters: Path: 'Some/Other.asset', Catalog: .");
}

TEST("a template is had as its root or a component of it, and as nothing else") {
  Places places;
  CHECK_THROWS_WITH(places.Ann->Load<Sprite>(places.Hut), "Asset 'beach/hut' is not the type 'Sprite'");
  CHECK(places.GetOpen().empty());

  const Ref<SceneObject> hut = places.Ann->Load<SceneObject>(places.Hut);
  CHECK(hut->GetName() == "Hut");
  CHECK(places.Ann->Load<Transform>(places.Hut) == hut->GetTransform());
}

TEST("an added reference carries an open bundle from one owner to the next, and opens none") {
  Places places;
  places.Bob->AddReference(places.Hill);
  CHECK(places.GetOpen().empty());

  const Ref<Postcard> beach = places.Ann->Load<Postcard>(places.Beach);
  places.Bob->AddReference(places.Beach);
  // Asked twice, yet the one Unload below closes the bundle, as references of the same owner are
  // counted once.
  places.Bob->AddReference(places.Beach);
  // From here Bob's reference alone keeps the bundle open, so his Load finds the same object.
  places.Ann->Dispose();
  CHECK(places.Bob->Load<Postcard>(places.Beach) == beach);
  places.Bob->Unload(places.Beach);
  CHECK(places.GetOpen().empty());
}

TEST("nothing is unloaded once the application quits") {
  Places places;
  const Ref<Postcard> beach = places.Ann->Load<Postcard>(places.Beach);
  Application::NotifyQuitting();
  places.Ann->Dispose();
  CHECK(beach);
}

TEST("a missing asset fails its own load alone, and its loader can still be disposed") {
  Places places;
  const std::string unable =
      Format("Unable to load bundle 'lost' at '{0}' or '{1}'.", places.Content.GetBundlePath("lost").string(),
             (AssetManagerUtil::GetDefaultDlcBundlesPath() / "lost").string());
  CHECK_THROWS_WITH(places.Ann->Load<Postcard>(places.Lost), unable.c_str());
  CHECK_THROWS_WITH(places.Ann->Load<Postcard>(AssetReference("0f")), "Couldn't get bundle for asset '0f'.");
  CHECK(places.GetOpen().empty());

  // The second round shows that a failure leaves no record behind that would answer, or block, the
  // next try; only beach is held over from the first.
  for (int attempt = 0; attempt < 2; ++attempt) {
    const auto lost = places.Ann->LoadAsync<Postcard>(places.Lost);
    const auto joined = places.Bob->LoadAsync<Postcard>(places.Lost);
    const auto unknown = places.Ann->LoadAsync<Postcard>(AssetReference("0f"));
    // Bob's request for the same card as another type fails alone, while Ann's gets the card.
    const auto wrong = places.Bob->LoadAsync<Sprite>(places.Beach);
    const auto beach = places.Ann->LoadAsync<Postcard>(places.Beach);
    Step(3);
    CHECK(ErrorOf(lost) == unable);
    CHECK(ErrorOf(joined) == unable);
    CHECK(ErrorOf(unknown) == "Couldn't get bundle for asset '0f'.");
    CHECK(ErrorOf(wrong) == "Asset 'beach/card' is not the type 'Sprite'");
    CHECK(beach.GetResult()->Picture);
    CHECK(places.GetOpen() == Names{"art", "beach"});
  }

  places.Ann->Dispose();
  CHECK(places.GetOpen().empty());
  places.Bob->Dispose();
}

TEST("an asset that its bundle doesn't hold is none at once, and a failure in the background") {
  Places places;
  // A proper bundle without assets: it opens, but the card is not in it.
  WriteFile(places.Content.GetBundlePath("lost"), BundleFile::Compose("lost", {}));
  CHECK(!places.Ann->Load<Postcard>(places.Lost));

  const auto lost = places.Bob->LoadAsync<Postcard>(places.Lost);
  Step(2);
  CHECK(ErrorOf(lost) == "Cannot cast a null asset to 'Postcard'");
  places.Ann->Dispose();
  CHECK(places.GetOpen().empty());
}

TEST("loads in the background are shared, and one that can't wait overtakes them") {
  for (int frames = 0; frames < 3; ++frames) {
    CAPTURE(frames);
    Places places;
    // The file is only at the second of its two places.
    WriteFile(AssetManagerUtil::GetDefaultDlcBundlesPath() / "beach", ReadFile(places.Content.GetBundlePath("beach")));
    std::filesystem::remove(places.Content.GetBundlePath("beach"));

    const auto first = places.Ann->LoadAsync<Postcard>(places.Beach);
    const auto second = places.Ann->LoadAsync<Postcard>(places.Beach);
    const auto other = places.Bob->LoadAsync<Postcard>(places.Beach);
    Step(frames);
    const Ref<Postcard> beach = places.Ann->Load<Postcard>(places.Beach);
    // The asset is there, but those who asked in the background are answered in a later frame; who
    // asks from now on is answered at once.
    CHECK(!first.IsDone());
    CHECK(places.Ann->LoadAsync<Postcard>(places.Beach).GetResult() == beach);

    Step(3);
    for (const auto& task : {first, second, other}) CHECK(task.GetResult() == beach);
    places.Ann->Unload(places.Beach);
    CHECK(beach);
    places.Bob->Unload(places.Beach);
    CHECK(!beach);
    CHECK(places.GetOpen().empty());
  }
}

TEST("one owner's cancel ends a shared load for all, and whoever still wants it asks again") {
  for (int frames = 0; frames < 2; ++frames) {
    CAPTURE(frames);
    Places places;
    const auto ann = places.Ann->LoadAsync<Postcard>(places.Hill);
    const auto bob = places.Bob->LoadAsync<Postcard>(places.Hill);
    Task<Ref<Postcard>> again;
    // Runs inside Ann's Dispose, in the middle of the cancelling, so the new load must not be
    // swept away with the old one.
    bob.WhenDone([&] { again = places.Bob->LoadAsync<Postcard>(places.Hill); });
    Step(frames);

    places.Ann->Dispose();
    CHECK(ann.IsCancelled());
    CHECK(bob.IsCancelled());
    Step(2);
    CHECK(again.GetResult()->Answer->Answer == again.GetResult());
    places.Bob->Dispose();
    CHECK(places.GetOpen().empty());
  }
}

TEST("a waiter may dispose the loader of the next one") {
  Places places;
  // Ann's waiter is called first and disposes the loader of the one to be answered next, while the
  // results are still being handed out.
  places.Ann->LoadAsync<Postcard>(places.Beach).WhenDone([&] { places.Bob->Dispose(); });
  const auto bob = places.Bob->LoadAsync<Postcard>(places.Beach);
  Step(2);

  CHECK(bob.IsCancelled());
  places.Ann->Dispose();
  CHECK(places.GetOpen().empty());
}

namespace {

/// Three owners that do anything at any time, also from inside the end of a load.
struct RestlessOwners {
  struct Owner {
    Shared<AssetLoader> Loader;
    // What the owner should have at this moment, by its index in Wanted; each entry must stay
    // alive until the owner lets go.
    std::map<int, Ref<Asset>> Held;
  };

  void Act() {
    Owner& owner = Owners[Random() % 3];
    const int number = Random() % Wanted.size();
    // Half of the actions are loads in the background, as 4 to 7 fall to the default.
    switch (Random() % 8) {
      case 0:
        return LoadNow(owner, number);
      case 1:
        // Only what is held, since unloading anything else is refused with an exception.
        if (owner.Held.erase(number)) owner.Loader->Unload(Wanted[number]);
        return;
      case 2:
        // Cleared before the call, because cancelled loads answer inside it and may act again and
        // fill Held with new assets, which must not be lost.
        owner.Held.clear();
        return owner.Loader->UnloadAllAndCancelAsyncLoads();
      case 3:
        owner.Held.clear();
        // The new loader is in its place before the old one is disposed, so whoever acts during
        // Dispose meets a working one.
        return std::exchange(owner.Loader, Stage.NewLoader())->Dispose();
      default:
        return LoadLater(owner, number);
    }
  }

  void LoadNow(Owner& owner, int number) {
    if (Wanted[number] != Stage.Lost) {
      owner.Held[number] = owner.Loader->Load<Asset>(Wanted[number]);
    } else {
      CHECK_THROWS_AS(owner.Loader->Load<Asset>(Stage.Lost), InvalidOperationError);
    }
  }

  void LoadLater(Owner& owner, int number) {
    // A copy, as an element of Loads could move when a callback adds another load.
    const Task<Ref<Asset>> load = Loads.emplace_back(owner.Loader->LoadAsync<Asset>(Wanted[number]));
    load.WhenDone([this, &owner, number, load] {
      // Unless it was cancelled, a load fails exactly when it wanted the missing asset.
      CHECK((load.IsCancelled() || load.IsFailed() == (Wanted[number] == Stage.Lost)));
      if (!load.GetError()) owner.Held[number] = load.GetResult();
      // Goes on with even odds, which also keeps the chain of calls within calls short; once
      // IsOver is set nothing new is begun.
      if (!IsOver && Random() % 2 == 0) Act();
    });
  }

  // Has to come before Wanted and Owners, whose initial values use it.
  const Places& Stage;
  std::mt19937 Random;
  std::vector<AssetReference> Wanted = {Stage.Beach, Stage.Hut, Stage.Hill, Stage.Lost, AssetReference::To("art/sun")};
  Owner Owners[3] = {{Stage.NewLoader()}, {Stage.NewLoader()}, {Stage.NewLoader()}};
  std::vector<Task<Ref<Asset>>> Loads;
  bool IsOver = false;
};

}  // namespace

TEST("random loads, cancels and disposals by several owners keep what is held, answer all and leave nothing open") {
  const Places places;
  for (unsigned seed = 0; seed < 60; ++seed) {
    CAPTURE(seed);
    RestlessOwners owners = {places, std::mt19937(seed)};
    for (int step = 0; step < 80; ++step) {
      // About one turn in three lets a frame pass, so actions pile up while loads are under way.
      owners.Random() % 3 == 0 ? Step() : owners.Act();
      for (const auto& owner : owners.Owners) {
        for (const auto& [number, asset] : owner.Held) REQUIRE(asset);
      }
    }

    // Open holds would keep these alive, even where the manager has no record of them.
    const Ref<Asset> sun = owners.Owners[0].Loader->Load<Asset>(owners.Wanted.back());
    const Ref<Asset> hill = owners.Owners[0].Loader->Load<Asset>(places.Hill);
    // Set before the disposals, or the callback of a cancelled load could start one that nobody
    // ends.
    owners.IsOver = true;
    for (const auto& owner : owners.Owners) owner.Loader->Dispose();
    Step(3);
    REQUIRE(places.GetOpen().empty());
    REQUIRE(!sun);
    REQUIRE(!hill);
    REQUIRE(std::ranges::all_of(owners.Loads, &Task<Ref<Asset>>::IsDone));
  }
}

}  // namespace Testing
