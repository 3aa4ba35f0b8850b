#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::RenderOrderTest {

int OrderOf(Prop prop, std::string_view path = "") { return PartOf<Renderer>(prop, path)->GetSortingOrder(); }

bool Rises(std::vector<int> orders) { return std::ranges::adjacent_find(orders, std::greater_equal()) == orders.end(); }

TEST("lower things stand in front, of two as high the one moved last, and what is carried on top") {
  PlayRoom room;
  const Prop low = room.Put("Acorn", {-3, -3.9f});
  const Prop first = room.Put("Acorn", {0, -3.234f});
  const Prop second = room.Put("Acorn", {3, -3.239f});
  CHECK(Rises({OrderOf(room.Map), OrderOf(first), OrderOf(second), OrderOf(low)}));

  const int finger = room.Carry(first, {0, 3});
  CHECK(OrderOf(first) > OrderOf(low));
  room.CarryOn(finger, first, {0, -3.234f});
  room.Lift(finger);
  room.Settle();
  CHECK(Rises({OrderOf(second), OrderOf(first), OrderOf(low)}));

  room.Reopen();
  const List<Prop> acorns = room.FindAll("Acorn");
  CHECK(PlaceOf(acorns[2]).x == doctest::Approx(0).epsilon(0.01));
  CHECK(Rises({OrderOf(acorns[1]), OrderOf(acorns[2]), OrderOf(acorns[0])}));
}

TEST("a cupboard's layers, its shelf's edge and what stands in it are drawn in their order") {
  PlayRoom room;
  const auto relative = [](const std::string& name, const std::string& target, int order) {
    return R"({ "add": true, "name": ")" + name + R"(", "components": [{ "is": "SpriteRenderer" },
      { "is": "RelativeRendererSortOrderComponent", "targetRenderer": "#", "followTarget": ")" +
           target + R"(", "relativeSortOrder": )" + std::to_string(order) + " }] },";
  };
  const Prop locker = room.Put(R"({ "name": "Locker", "from": "test/furniture", "children": [)" +
                               relative("Wallpaper", "BackFace", 2) + relative("Knob", "FrontFace", 1) +
                               relative("Mist", "BeforeDragged", 0) + relative("Glow", "AfterDragged", 0) + R"(
    { "add": true, "name": "Shelf", "from": "test/surface", "at": [0, 1] },
    { "add": true, "name": "Edge", "components": [{ "is": "SpriteRenderer" },
      { "is": "SurfaceRelativeRendererSortOrderComponent", "followSurface": "#Top", "targetRenderer": "#" }] },
    { "add": true, "name": "Front", "components": [{ "is": "SpriteRenderer" }] },
    { "add": true, "name": "Roof", "from": "test/surface", "at": [0, 3],
      "components": [{ "is": "Surface", "renderFollowTarget": "FrontFace" }] }] })");
  const Prop onRoof = room.Put(R"({ "name": "Cap", "components": [
    { "add": true, "is": "BehindParentOrderComponent", "renderers": ["#Lining"] }],
    "children": [{ "add": true, "name": "Lining", "components": [{ "is": "SpriteRenderer", "sortingOrder": 0 }] }] })",
                               {0, 1});
  const Prop onShelf = room.Put("Acorn", {0, -1.5f});
  const Prop onTop = room.Put("Acorn", {0, -0.5f});
  const Prop carried = room.Put("Acorn", {4, 0});
  room.Carry(carried, {4, 2});

  CHECK(Rises({OrderOf(room.Map), OrderOf(onRoof, "Lining"), OrderOf(locker), OrderOf(locker, "Wallpaper"),
               OrderOf(onTop), OrderOf(locker, "Edge"), OrderOf(onShelf), OrderOf(locker, "Front"),
               OrderOf(locker, "Knob"), OrderOf(onRoof), OrderOf(locker, "Mist"), OrderOf(carried),
               OrderOf(locker, "Glow")}));
  CHECK(locker->GetOrderableComponent()->GetHighestSortingOrder() == OrderOf(locker, "Front"));
}

TEST("a prop's priorities go before heights, but not within one surface") {
  PlayRoom room;
  room.Put(
      R"({ "name": "Bunk", "from": "test/furniture", "components": [{ "add": true, "is": "PropParentsCustomSortPriority" }],
    "children": [{ "add": true, "name": "Below", "from": "test/surface", "at": [0, 1] }] })");
  const Prop topFront = room.Put("Acorn", {0, -1.15f});
  const Prop topBack = room.Put("Acorn", {0, 0});
  const Prop below = room.Put("Acorn", {0, -1.5f});
  CHECK(Rises({OrderOf(below), OrderOf(topBack), OrderOf(topFront)}));
}

TEST("200 props keep an order each, whatever their heights and however their comparison contradicts itself") {
  PlayRoom room;
  const Ref<PropParent> ground = room.Session->GetGroundSurface();
  for (int i = 0; i < 200; ++i) {
    const float y = i == 0 ? 1e30f : i == 1 ? -1e30f : Random::Range(-4, -3);
    ground->ForceAddChild(room.Spawn("Acorn"), {Random::Range(-8, 8), y, 0}, false);
  }
  const auto getOrders = [&] {
    room.Session->RequestSortingOrderUpdate();
    Step();
    std::map<int, float> heights;
    for (Prop acorn : ground->GetChildren()) heights[OrderOf(acorn)] = PlaceOf(acorn).y;
    return heights;
  };

  float lastHeight = Infinity;
  for (const auto& [order, height] : getOrders()) CHECK(height <= std::exchange(lastHeight, height) + 0.01f);

  const std::map<int, float> byHeight = getOrders();
  ground->SetCustomSortingOrderComparison([](Prop, Prop) { return Random::RangeInt(-1, 2); });
  CHECK(getOrders().size() == 200);
  CHECK(getOrders() != byHeight);
}

}  // namespace Testing::RenderOrderTest
