/*
 * Plays the same short scene twice with the delays of its background loads swapped, and demands
 * equal object trees and equal pixels. ShowWhenLoaded places each picture by a random draw and the
 * current game time, so a load that resumed in another order or frame would show in the result.
 * PlayWithLoads therefore has to begin both runs from the same frame state and virtual clock.
 */
#include <chrono>
#include <thread>

#include "engine/assets/AssetBundle.h"
#include "engine/assets/AssetReference.h"
#include "engine/assets/Assets.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/device/Paths.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "engine/run/ObjectTree.h"
#include "engine/run/Script.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;

namespace {

/// Loads a picture behind a job that takes its time, and shows it at a place that depends on when it came.
Task<> ShowWhenLoaded(std::string path, std::chrono::milliseconds dawdle) {
  // The sleep runs on a pool thread, so it takes real time without holding up the frames.
  const Task<> job = OnPool([dawdle] { std::this_thread::sleep_for(dawdle); });
  co_await job;

  const AssetReference reference = AssetReference::To(path);
  const std::string name = Assets::GetCatalog()->GetBundleForAsset(reference.GetRuntimeKey());
  const Task<Shared<AssetBundle>> opening =
      AssetBundle::OpenAsync(Paths::GetShipped() / BakedFolders::Bundles / name).GetTask();
  const Shared<AssetBundle> bundle = co_await opening;
  const Task<Ref<Asset>> loading = bundle->LoadAssetAsync(reference.GetRuntimeKey()).GetTask();
  const Ref<Asset> picture = co_await loading;

  const Ref<SceneObject> object = SceneObject::Create(path.substr(path.rfind('/') + 1));
  object->AddComponent<SpriteRenderer>()->SetSprite(picture.Cast<Sprite>());
  // The time is multiplied by 10, so one frame later already moves the picture by about 0.17
  // units.
  object->GetTransform()->SetPosition({Random::Range(-6, 6), Clock::GetTime() * 10, 0});
}

std::pair<std::string, Pixels> PlayWithLoads(int ballDawdles, int teddyDawdles) {
  Frame::Reset();
  Clock::UseVirtual(DateTime(2026, 1, 1));
  Build(R"({ "name": "Camera", "components": [{ "is": "Camera" }] })");
  // Nothing waits for these two tasks. The script below proves that both have finished, as its
  // expect lines fail if an object is absent.
  ShowWhenLoaded("art/toys/ball", std::chrono::milliseconds(ballDawdles));
  ShowWhenLoaded("art/toys/teddy", std::chrono::milliseconds(teddyDawdles));

  Script("loads", "wait 0.1\nexpect object ball\nexpect object teddy").Play();
  Screen::Capture();  // the software renderer's first picture differs from all later ones by a shade
  return {DescribeObjectTree(), Screen::Capture()};
}

}  // namespace

TEST("Two runs give the same tree and the same picture, however long their background loads take") {
  // The ball is the slow one in the first run and the teddy in the second, which tempts the loads
  // to finish in opposite order.
  const auto [tree, picture] = PlayWithLoads(60, 0);
  const auto [otherTree, otherPicture] = PlayWithLoads(0, 60);
  CHECK(tree == otherTree);
  CHECK((picture.Bytes == otherPicture.Bytes));
}
