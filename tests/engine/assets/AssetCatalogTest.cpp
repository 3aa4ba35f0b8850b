/*
 * Tests the catalog that tells which bundle holds an asset, and the references that name assets.
 * The catalog is filled either from JSON or by its setters, and then asked for things it has and
 * hasn't got. Some questions about unknown names get an empty answer and others throw, and the
 * tests pin down which.
 */
#include "engine/assets/AssetCatalog.h"

#include "engine/assets/AssetReference.h"
#include "tests/support/Test.h"

using namespace Engine;

TEST("a catalog leaves out keys without values, and tells what it doesn't know") {
  // Keys and values are paired by position: "a" gets "toys", and "b" has no partner and is
  // dropped. The checksum is the largest that 32 unsigned bits can hold.
  const Shared<AssetCatalog> catalog = AssetCatalog::Deserialize(
      R"({"_assetToBundleMapKeys": ["a", "b"], "_assetToBundleMapValues": ["toys"],
          "_bundleToBundleDependenciesMapKeys": ["toys"],
          "_bundleToBundleDependenciesMapValues": [{"_crc": 4294967295, "_hash": "ab", "_dependencies": []}]})");

  CHECK(catalog->GetBundleForAsset("a") == "toys");
  CHECK(catalog->GetAssetBundleCrc("toys") == 4294967295);
  CHECK(catalog->GetAssetBundleCrc("x") == 0);
  CHECK(catalog->GetAllDependencies("x").IsEmpty());
  // The flag decides what an unknown reference brings: an empty list with false, an error with
  // true.
  CHECK(catalog->GetDlcBundlesForDlcReference("x", false).IsEmpty());
  CHECK_THROWS_WITH(catalog->GetBundleForAsset("b"), "Couldn't get bundle for asset 'b'.");
  CHECK_THROWS_WITH(catalog->GetAssetBundleHash("x"), "'x' is not a bundle!");
  CHECK_THROWS_WITH(catalog->GetAllDlcDependencies("toys"), "'toys' bundle is not a DLC bundle!");
  CHECK_THROWS_WITH(catalog->GetDlcBundlesForDlcReference("x", true), "'x' is not a DLC reference!");
}

TEST("a catalog has one storage key") {
  AssetCatalog catalog;
  catalog.SetResults({{"a", {}}, {"b", {}}}, {});
  CHECK_THROWS_WITH(catalog.SetDlcBundleDetails({{"a", {"", "one", 1}}, {"b", {"", "two", 1}}}),
                    "Multiple storage keys??? one - two.");
}

TEST("references are equal by their keys, whatever their kinds, and share one text") {
  const AssetReference asset(std::string("abc"));
  const DlcReference download(std::string("abc"));

  CHECK(asset == download);
  // Things that are equal must have equal hashes, or a hashed container could miss one by the
  // other.
  CHECK(std::hash<AssetReference>()(asset) == std::hash<DlcReference>()(download));
  // Each was made from a string of its own, so equal addresses prove that the text is shared. The
  // inner parentheses compare the pointers before doctest sees them.
  CHECK((asset.GetRuntimeKey().data() == download.GetRuntimeKey().data()));
  CHECK(asset != AssetReference());
  CHECK(!AssetReference().RuntimeKeyIsValid());
  CHECK(AssetReference().ToString() == "[]");
}
