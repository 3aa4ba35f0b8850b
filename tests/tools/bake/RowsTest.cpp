/*
 * Bakes a small shop whose props are rows of a table, and checks what the rows turn into:
 * templates, catalog entries, menu pictures, and saved games for the start of a place.
 * DescribeShop gives the sound files, and the tests overwrite single ones before baking. Many
 * expected numbers follow from the sizes and anchors in its drawings, so a change there moves them
 * too.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/device/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/props/PropUIPreviewData.h"
#include "game/data/saved/SavedGame.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Test.h"
#include "tools/bake/BakeError.h"

namespace Testing::BakingRows {

using namespace Engine;
using namespace Corvane::World;

/// A shop with a cart that has a wheel, a front and a shelf.
BakedContent::Files DescribeShop() {
  // Kinds are templates with questions: "asks" names what a row has to answer, and "$picture.size"
  // is worked out from the row's own picture. The cart is painted 120 by 40 points within a
  // drawing of 200 by 50, so size and middle tell the paint from the canvas. The view, 20 by 9
  // around [10, 0], sets the room that things may stand in.
  return {
      {"art/cart.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="50" data-anchor="100,50"
         data-parts="wheel 40,30"><rect x="20" width="120" height="40"/></svg>)"},
      {"art/wheel.svg", BakedContent::PlainPicture(20, 20, "red")},
      {"catalogs/props.json", R"({"is": "PropCatalog", "entries": ["catalogs/props/shop", "catalogs/props/*"]})"},
      {"kinds/bare.json", R"({"components": [
         {"is": "PropComponent"}, {"is": "OrderableComponent"}, {"is": "SurfaceAttachPointComponent"}]})"},
      {"kinds/board.json", R"({"asks": {"width": "?"}, "components": [
         {"is": "Surface"}, {"is": "BoxCollider", "size": ["$width", 1]}]})"},
      {"kinds/toy.json", R"({"from": "kinds/bare", "asks": {"picture": "?"},
         "entry": {"size": "Small", "boundsSize": "$picture.size"},
         "children": [{"add": true, "name": "Picture", "components": [{"is": "SpriteRenderer", "sprite": "$picture"},
           {"is": "BoxCollider", "offset": "$picture.middle", "size": "$picture.touchSize"}]}]})"},
      {"places/shop/place.json", R"({"id": "Shop", "kind": "bare",
         "children": [{"add": true, "name": "Ground", "from": "kinds/board", "width": 10},
           {"add": true, "name": "View", "at": [10, 0], "components": [
             {"is": "BoxCollider", "size": [20, 9]}, {"is": "CameraDragComponent", "baseCameraMovementArea": "#"}]}]})"},
      {"places/shop/props.json", R"([
         {"id": "LoneWheel", "kind": "toy", "picture": "art/wheel"},
         {"id": "Cart", "kind": "toy", "picture": "art/cart", "entry": {"size": "Large"}, "children": [
           {"add": true, "name": "Shelf", "from": "kinds/board", "width": "$picture.width * 2"},
           {"add": true, "name": "Front", "components": [{"is": "SpriteRenderer"}]}]}])"},
      {"places/shop/start.json", R"({"id": "Shop", "camera": 3, "on": [
         {"id": "Cart", "at": [2, -1], "on": {"Shelf": ["LoneWheel", "LoneWheel"]}}]})"},
  };
}

// Changes the first place where `old` stands. If it stands nowhere, replace throws, so a test
// can't go on with an unchanged text by mistake.
std::string Replaced(std::string text, const std::string& old, const std::string& replacement) {
  return text.replace(text.find(old), old.size(), replacement);
}

// The same rows are followed through all that is made from them: the entry in the catalog, the
// template, and the saved props that stand on each other.
TEST("a row becomes a filled-in template and a listed entry, and a place's start a saved game") {
  const BakedContent content(DescribeShop());

  const Ref<PropCatalog> catalog = Assets::Load<PropCatalog>("catalogs/props");
  catalog->Initialize();
  // The shop is listed by name and matches "*" too, but comes once. The rest keep the order of
  // their rows, not that of the alphabet.
  CHECK(catalog->GetAllEntryIds().Items() == std::vector<Text>{"Shop", "LoneWheel", "Cart"});
  const Ref<PropCatalogEntry> entry = catalog->GetEntry("Cart");
  // The row's own "entry" wins over the kind's Small, which the lone wheel below keeps.
  CHECK(entry->GetSize() == PropSize::Large);
  CHECK(catalog->GetEntry("LoneWheel")->GetSize() == PropSize::Small);
  // The painted 120 by 40 points, without the empty part of the drawing.
  CHECK(entry->GetBoundsSize() == Vector2(1.2f, 0.4f));
  CHECK(catalog->GetEntry("Shop")->IsRoot());

  const Ref<PropComponent> cart = Assets::Load<Template>("templates/props/cart")->GetComponent<PropComponent>();
  const Ref<Transform> picture = cart->GetTransform()->Find("Picture");
  CHECK(cart->GetPropCatalogEntry() == entry);
  // The paint goes from -80 to 40 across and from 10 to 50 above the anchor, so its middle is
  // (-20, 30) points.
  CHECK(picture->GetComponent<BoxCollider>()->GetOffset() == Vector2(-0.2f, 0.3f));
  // The area for touch is higher than the paint, 0.6 against 0.4, so that a flat thing can still
  // be grasped.
  CHECK(picture->GetComponent<BoxCollider>()->GetSize() == Vector2(1.2f, 0.6f));
  // The drawing puts the wheel at 40,30. From the anchor 100,50 that is 60 points left and 20 up.
  CHECK(Vector2(picture->Find("Wheel")->GetLocalPosition()) == Vector2(-0.6f, 0.2f));
  CHECK(cart->GetTags().GetAll().Count() == 3);
  // These are the picture and its wheel. The child called Front goes to the front faces.
  CHECK(cart->GetOrderableComponent()->GetBackFaceRenderers().Count() == 2);
  CHECK(cart->GetOrderableComponent()->GetFrontFaceRenderers()[0]->GetName() == "Front");

  const auto start = FromJson<SavedGame>(Assets::Load<TextAsset>("places/shop/start")->GetText());
  // The first surface of the shop is its ground, and the cart is the first thing on it.
  const Shared<SavedProp> savedCart = start.Map->GetSavedProp()->PropParents[0]->Children[0]->GetSavedProp();
  CHECK(start.DefaultCameraPositionX == 3);
  CHECK(savedCart->LocalPosition == Vector3(2, -1, 0));
  // The id in the start has to equal the one in the template, since that is how a loaded game
  // finds the shelf again.
  CHECK(savedCart->PropParents[0]->TagId == cart->GetTags().GetPropParents()[0]->GetTagId());
  // The shelf is twice as wide as the picture, 2.4, and no place is given for the two wheels. Each
  // gets half of it, with its middle at -0.6 or 0.6.
  CHECK(savedCart->PropParents[0]->Children[1]->GetSavedProp()->LocalPosition.x == 0.6f);
}

// The mall takes the shop's start twice, once up to x 6 and once moved by 10. The sale takes it
// whole and adds a wheel.
TEST("a start takes over what another has, moved and up to a limit, and who lives in the same place") {
  BakedContent::Files files = DescribeShop();
  files["places/shop/start.json"] = R"({"id": "Shop", "on": [
    {"id": "Cart", "at": [2, -1]}, {"character": "Ann"}, {"id": "LoneWheel", "at": [6, -1]}]})";
  files["places/shop/sale.start.json"] =
      R"([{"id": "Shop", "on": [{"from": "places/shop/start"}, {"id": "LoneWheel", "at": [7, -1]}]}])";
  files["places/mall/place.json"] = Replaced(files["places/shop/place.json"], "Shop", "Mall");
  files["places/mall/start.json"] = R"({"id": "Mall", "on": [
    {"from": "places/shop/start", "until": 6}, {"from": "places/shop/start", "moved": 10}]})";
  const BakedContent content(files);

  // Writes a prop as its id and rounded x, and a character, who has no prop, by id alone.
  const auto list = [](const SavedGame& start) {
    std::string found;
    for (const auto& child : start.Map->GetSavedProp()->PropParents[0]->Children) {
      const Shared<SavedProp> prop = child->GetSavedProp();
      found += prop ? prop->PropCatalogEntryId.ToString() + ":" + std::to_string(std::lround(prop->LocalPosition.x))
                    : child->CharacterId.ToString();
      found += " ";
    }
    return found;
  };
  // The wheel at 6 is missing from the first part, so "until" leaves out the limit itself. Moving
  // turns 2 into 12 and 6 into 16. Ann stays behind, as she lives in the shop.
  CHECK(list(FromJson<SavedGame>(Assets::Load<TextAsset>("places/mall/start")->GetText())) ==
        "Cart:2 Cart:12 LoneWheel:16 ");
  // A start file that holds a list becomes one saved game for each place, found by the id of the
  // place.
  const auto sales = FromJson<OrderedMap<std::string, Shared<SavedGame>>>(
      Assets::Load<TextAsset>("places/shop/sale.start")->GetText());
  // Within the same place the character is taken over too.
  CHECK(list(*sales["Shop"]) == "Cart:2 Ann LoneWheel:6 LoneWheel:7 ");
}

// The cart gets a shadow far to the side, a part that is switched off, and a green mast. Only the
// mast belongs in the menu picture, and its colour comes from the material, not from the drawing.
TEST("menus show a prop with all its pictures, as its materials colour them") {
  BakedContent::Files files = DescribeShop();
  files["art/flag.svg"] = BakedContent::PlainPicture(20, 60, "#606060", "data-anchor=\"10,60\"");
  // The upper row is green and the lower blue. Counted from below, 0.75 falls into the upper one.
  files["art/palette.svg"] = R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="2">
    <path d="M0 1h4v1h-4z" fill="#0000FF"/><path fill="#0000FF"/><path fill="#0000FF"/><path fill="#0000FF"/>
    <path d="M0 0h4v1h-4z" fill="#00FF00"/><path fill="#00FF00"/><path fill="#00FF00"/><path fill="#00FF00"/></svg>)";
  files["materials/green.json"] = R"({"is": "Material",
    "values": [{"name": "_LookupTex", "texture": "art/palette"}, {"name": "_VariationV", "number": 0.75}]})";
  files["places/shop/props.json"] = R"([{"id": "Cart", "kind": "toy", "picture": "art/cart", "children": [
    {"add": true, "name": "Shadow", "at": [9, 0], "components": [{"is": "SpriteRenderer", "sprite": "art/flag"}]},
    {"add": true, "name": "Open", "active": false, "components": [{"is": "SpriteRenderer", "sprite": "art/flag"}]},
    {"add": true, "name": "Mast", "at": [0.2, 0.5, -0.1], "scale": [-1, 1], "components": [
      {"is": "SpriteRenderer", "sprite": "art/flag", "material": "materials/green"}]}]}])";
  // The usual start puts wheels on the cart, and the table above no longer has a row for them.
  files["places/shop/start.json"] = R"({"id": "Shop"})";
  const BakedContent content(files);

  const AssetReference reference = Assets::Load<PropCatalogEntry>("catalogs/props/cart")->GetUIPreviewDataReference();
  const Ref<PropUIPreviewData> preview = Assets::Load<PropUIPreviewData>("templates/props/cart.preview");
  CHECK(reference.RuntimeKeyIsValid());
  const SpriteWithTransform shown = preview->GetSprites()[0];
  const Ref<Texture> texture = shown._sprite->GetTexture();
  // Across, the cart's paint takes 120 points. Upwards the picture goes from 10, its lower edge,
  // to 110, where the mast ends. One texel of margin on each side makes 122 by 102.
  CHECK(texture->GetSize() == Vector2Int(122, 102));
  CHECK(shown._relSize.x > shown._relSize.y);
  const auto colorAt = [&](int x, int y) {  // in the cart's points from its anchor
    // The left edge is at -80 and the lower one at 10, each with a texel of margin before it: x +
    // 80 + 1 and y - 10 + 1.
    return texture->GetPixels().Get(x + 81, y - 9);
  };
  // The cart's rect names no fill, which in SVG means black.
  CHECK(colorAt(0, 30) == Color::Black);
  CHECK(colorAt(-60, 20) == Color::Red);
  // The flag is drawn grey, so green here can only come through the material's palette.
  CHECK(colorAt(20, 90) == Color::Green);
  CHECK(colorAt(-60, 90) == Color::Clear);
  CHECK(preview->GetSdfTexture()->GetPixels().Get(48, 30).A > 0.6f);
}

// Each slip replaces one piece of a sound file. The message has to lead to the file that was
// written by hand, not to the template that was made from it.
TEST("a slip in a row or a start is told with file, row and field") {
  BakedContent::Files shop = DescribeShop();
  // The sale takes over the shop's start, so a slip there reaches two files. It still has to be
  // told under start.json.
  shop["places/shop/sale.start.json"] = R"([{"id": "Shop", "on": [{"from": "places/shop/start"}]}])";
  BakedContent content(shop);
  const struct {
    std::string File, Old, New, Told;
  } cases[] = {
      {"props", R"("kind": "toy")", R"("kind": "toi")", "LoneWheel: kind: there is no kinds/toi.json (it has: "},
      {"props", R"("picture": "art/wheel")", R"("pitcure": "art/wheel")", "LoneWheel: picture: an answer is needed"},
      {"props", "art/wheel", "art/weel", "LoneWheel: picture: there is no picture"},
      {"props", R"("size": "Large")", R"("sise": "Large")", "Cart: sise: PropCatalogEntry has no such field"},
      {"props", R"(, "width": "$picture.width * 2")", "", "Cart: Shelf: width: an answer is needed"},
      {"props", R"("id": "LoneWheel")", R"("id": "Cart")", "Cart: 'templates/props/cart' is also"},
      {"props", R"({"is": "SpriteRenderer"})", R"({"is": "Surface"}, {"is": "Surface"})", "Cart: Front/Surface: id"},
      {"props", R"({"is": "SpriteRenderer"})", R"({"is": "SpriteRenderer", "sprite": "art/wheel"})",
       "Cart: art/wheel is shown twice"},
      {"start", R"(["LoneWheel")", R"(["Weel")", "Shop/Cart/Weel: id"},
      {"start", R"("Shelf")", R"("Top")", "Shop/Cart: on: there is no \"Top\" (it has: Shelf)"},
      {"start", R"("at")", R"("att")", "Shop/Cart: att"},
      {"start", "[2, -1]", "[20.1, -1]",
       "Shop/Cart: at: it lies outside the room, which goes from [0,-4.5] to [20,4.5]"},
  };
  for (const auto& slip : cases) {
    const std::string file = "places/shop/" + slip.File + ".json";
    // A fresh copy each time, so that the slip before is written over and doesn't hide this one.
    BakedContent::Files files = shop;
    files[file] = Replaced(files[file], slip.Old, slip.New);
    CHECK_THROWS_WITH(content.Change(files), doctest::Contains((file + ": " + slip.Told).c_str()));
  }
}

// The bake keeps the ids of surfaces in ids.txt, beside the content. One that disappears has to be
// explained, because saved games may still have things standing on it.
TEST("an id that saved worlds know can't vanish unnoticed") {
  BakedContent::Files files = DescribeShop();
  // Empties the start, which would name the shelf and stop the bake for another reason.
  files["places/shop/start.json"] = R"({"id": "Shop"})";
  BakedContent content(files);
  const std::filesystem::path ledger = content.GetFolders().Content / "ids.txt";
  const std::string ids = ReadFile(ledger);
  const std::string table = "places/shop/props.json";

  const std::string renamed = Replaced(files[table], R"("Shelf")", R"("Top")");
  // To the bake a renamed surface is one that vanished and one that is new.
  CHECK_THROWS_WITH(content.Change({{table, renamed}}), doctest::Contains("Cart/Shelf:Surface"));
  // "was" ties the new name to the old id, so saved games still fit and the ledger needs no
  // change.
  content.Change({{table, Replaced(renamed, R"("Top")", R"("Top", "was": "Shelf")")}});
  CHECK(ReadFile(ledger) == ids);

  // The other way out: the line in the ledger is marked "gone", which gives the old id up on
  // purpose.
  content.Change({{table, renamed}, {"ids.txt", Replaced(ids, "Shelf:Surface", "Shelf:Surface gone")}});
  // The new id has been added by the bake. The line break after it shows that it carries no mark.
  CHECK(ReadFile(ledger).find("Cart/Top:Surface\n") != std::string::npos);
  // Going back to the old name is held to the same rule, as Top has become a known id by now.
  CHECK_THROWS_WITH(content.Change(files), doctest::Contains("Cart/Top:Surface"));
}

}  // namespace Testing::BakingRows
