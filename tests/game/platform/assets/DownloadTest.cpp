/*
 * Downloads bundles and a custom file from a local server or from the store's packs, and follows
 * them through the tracker, the folder, the settings and a restart. A request hands out a tracker,
 * and the transfer moves on in Manager->Update, which RunUntil calls once a frame until its
 * condition holds. The server offers each file under its hash in the catalog, so after a change of
 * the content Restart has to come before Publish, which serves the files under their new hashes.
 */
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "game/platform/assets/AssetManagerUtil.h"
#include "native/AssetPacks.h"
#include "tests/game/platform/assets/AssetStage.h"
#include "tests/support/LocalServer.h"

namespace Testing {
namespace {

using DownloadResult = IDownloadOperation::Result;
using Fault = LocalServer::Fault;

// The cow's answer lies in barn, which makes farm depend on it; the flag decides whether the same
// files come from the server or from the store's packs.
BakedContent::Files FarmFiles(bool usesStorePacks) {
  return {
      {"farm/cow.json", R"({"is": "Postcard", "greeting": "Moo", "answer": "barn/hay"})"},
      {"barn/hay.json", R"({"is": "Postcard", "greeting": "Rustle"})"},
      {"moo.webm", std::string(100'000, 'm')},
      {"downloads.json", Format(R"({{"storageKey": "v1", "usesStorePacks": {0}, "files": ["moo.webm"],
                                     "references": {{"packs/farm": ["farm"], "packs/barn": ["barn"]}}}})",
                                usesStorePacks ? "true" : "false")},
  };
}

// A base of its own, so that the server is built before AssetStage, whose constructor argument
// asks it for its URL.
struct ContentHost {
  LocalServer Server;
};

/// A farm that needs a barn, and a film; all three are downloaded.
struct Farmyard : ContentHost, AssetStage {
  explicit Farmyard(bool usesStorePacks = false)
      : AssetStage(FarmFiles(usesStorePacks), MakeShared<DlcUrlProviderCdnDefault>(Server.GetUrl("/test"), "")) {
    Publish();
  }

  void Publish() {
    for (const std::string& name : Manager->GetAssetCatalog()->GetAllDlcAssetBundles()) {
      Server.Serve(GetTarget(name), {GetBytes(name)});
    }
  }

  std::string GetHash(const std::string& name) const { return Manager->GetAssetCatalog()->GetAssetBundleHash(name); }
  std::string GetTarget(const std::string& name) const { return "/test/v1/" + GetHash(name); }
  std::string GetBytes(const std::string& name) const {
    return ReadFile(Content.GetFolders().Output / "Server/v1" / GetHash(name));
  }

  Names ListDownloadFolder() const {
    Names names;
    // With an error code a missing folder gives an empty list and no exception.
    std::error_code noFolder;
    for (const auto& file :
         std::filesystem::directory_iterator(AssetManagerUtil::GetDefaultDlcBundlesPath(), noFolder)) {
      names.push_back(file.path().filename());
    }
    std::ranges::sort(names);
    return names;
  }

  /// Answers how many frames it took.
  int RunUntil(const std::function<bool()>& condition) {
    // The condition is asked before each frame, so one that holds already answers 0; the limit
    // turns a hang into a failure.
    int frames = 0;
    for (; !condition(); ++frames) {
      REQUIRE(frames < 20'000);
      // The server answers in real time, so on the real clock each frame gives it a moment.
      if (!Clock::IsVirtual()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Step();
      Manager->Update();
    }
    return frames;
  }

  Shared<DownloadTracker> Download(const DlcReference& reference) {
    Shared<DownloadTracker> tracker;
    // True means that something was missing; for content that is ready the tracker would stay null
    // and the wait below would have nothing to watch.
    REQUIRE(Manager->DownloadDlcAndDependencies(reference, tracker));
    RunUntil([&] { return tracker->_done; });
    return tracker;
  }

  /// On the real clock, until the server has sent half of the film and holds back the rest.
  Shared<DownloadTracker> DownloadHalfOfFilm() {
    Clock::UseReal();
    Server.Serve(GetTarget("moo.webm"), {.Body = GetBytes("moo.webm"), .Flaw = Fault::Stalls});
    Shared<DownloadTracker> tracker;
    Manager->DownloadCustomDlcFile("moo.webm", tracker);
    RunUntil([&] { return tracker->_progress == 0.5f; });
    return tracker;
  }

  const DlcReference Farm = DlcReference::To("packs/farm");
  const DlcReference Barn = DlcReference::To("packs/barn");
};

using FileNames = AssetStage::Names;

}  // namespace

TEST("content is missing, then downloaded, then ready, also after a restart") {
  for (const bool usesStorePacks : {false, true}) {
    CAPTURE(usesStorePacks);
    Farmyard yard(usesStorePacks);
    yard.Settings->Clear();
    const AssetReference cow = AssetReference::To("farm/cow");
    CHECK(yard.Manager->IsDlcReady(cow));
    CHECK(!yard.Manager->IsDlcReady(yard.Farm));
    CHECK(yard.Manager->GetMissingDlcAndDependenciesSize(yard.Farm) ==
          yard.GetBytes("farm").size() + yard.GetBytes("barn").size());

    Shared<DownloadTracker> tracker;
    CHECK(yard.Manager->DownloadDlcAndDependencies(yard.Farm, tracker));
    CHECK(yard.RunUntil([&] { return tracker->_progress > 0; }) == (usesStorePacks ? 2 : 3));
    // One of the two files is complete and the other has not begun: (1 + 0) / 2.
    CHECK(tracker->_progress == 0.5f);
    CHECK(!yard.Manager->IsDlcReady(yard.Farm));
    yard.RunUntil([&] { return tracker->_done; });
    CHECK(!tracker->_errored);
    CHECK(tracker->_progress == 1);
    CHECK(yard.Server.GetRequests().size() == (usesStorePacks ? 0 : 2));

    yard.Restart();
    CHECK(yard.Manager->IsDlcReady(yard.Farm));
    CHECK(yard.Settings->GetString(AssetManager::ExistingBundlesPrefsKey, "") == "farm,barn");
    CHECK(yard.Manager->GetMissingDlcAndDependenciesSize(yard.Farm) == 0);
    Shared<DownloadTracker> unneeded;
    // Nothing is missing, so the request is turned down and makes no tracker.
    CHECK(!yard.Manager->DownloadDlcAndDependencies(yard.Farm, unneeded));
    CHECK(!unneeded);

    const Shared<AssetLoader> loader = yard.NewLoader();
    CHECK(loader->Load<Postcard>(cow)->Answer->Greeting == "Rustle");
    loader->Dispose();
  }
}

TEST("requests for one file share its transfer, and a tracker that was done can take more") {
  Farmyard yard;
  Shared<DownloadTracker> both, late;
  yard.Manager->DownloadDlcAndDependencies(yard.Barn, both);
  yard.Manager->DownloadDlcAndDependencies(yard.Farm, both);
  yard.Manager->Update();
  yard.Manager->DownloadDlcAndDependencies(yard.Barn, late);
  // Late asked for barn after its transfer had begun and is given the running one, while farm
  // still waits for its turn.
  CHECK(late->_operations[0]->GetOperationResult() == DownloadResult::InProgress);
  CHECK(both->_operations[1]->GetOperationResult() == DownloadResult::WaitingToStart);

  yard.RunUntil([&] { return both->_done; });
  CHECK(late->_done);
  // Barn was asked for three times, once of them through the farm, and fetched once.
  CHECK(yard.Server.GetRequests().size() == 2);
  CHECK(yard.Manager->GetDownloadedDlcFiles().Items() == FileNames{"barn", "farm"});

  CHECK(yard.Manager->DownloadCustomDlcFile("moo.webm", both));
  CHECK(!both->_done);
  // Finished entries stay in the tracker: barn from the first call, farm and barn from the second,
  // and now the film at 0 make 3 / 4.
  CHECK(both->_progress == 0.75f);
  yard.RunUntil([&] { return both->_done; });
  CHECK(yard.Manager->IsCustomDlcFileReady("moo.webm"));
  CHECK(ReadFile(yard.Manager->GetDlcFilePath("moo.webm")) == yard.GetBytes("moo.webm"));
}

TEST("any answer but the right file with status 200 is a failure that leaves nothing behind") {
  Farmyard yard;
  const std::string barn = yard.GetBytes("barn");
  const struct {
    LocalServer::Answer Answer;
    DownloadResult Result;
    std::string Message;
  } cases[] = {
      {{"gone", 404},
       DownloadResult::ProtocolError,
       "errored ProtocolError ['HTTP status 404'] with response code 404."},
      {{barn, 206}, DownloadResult::ProtocolError, "with response code 206."},
      {{"", 204}, DownloadResult::ProtocolError, "with response code 204."},
      {{std::string(barn.size(), '?')}, DownloadResult::DataProcessingError, "hash"},
      {{.Body = barn, .Flaw = Fault::HangsUp}, DownloadResult::ConnectionError, "errored ConnectionError"},
  };

  // The answer with 206 has the right bytes and fails all the same, while a wrong body of the
  // right length gets past the size and is caught by its hash.
  for (const auto& wrong : cases) {
    CAPTURE(wrong.Message);
    yard.Server.Serve(yard.GetTarget("barn"), wrong.Answer);
    Shared<DownloadTracker> tracker = yard.Download(yard.Barn);
    CHECK(tracker->_errorString->starts_with("[CDN] WebRequest '" + yard.Server.GetUrl(yard.GetTarget("barn"))));
    CHECK(tracker->_errorString->find(wrong.Message) != std::string::npos);
    CHECK(tracker->_operations[0]->GetOperationResult() == wrong.Result);
    CHECK(!yard.Manager->IsDlcReady(yard.Barn));
    CHECK(yard.ListDownloadFolder().empty());

    // After a failure the tracker starts over with one entry, where after a success it goes on
    // adding. No Update runs before the next round has served its own answer.
    CHECK(yard.Manager->DownloadDlcAndDependencies(yard.Barn, tracker));
    CHECK(tracker->_operations.Count() == 1);
  }

  yard.Publish();
  CHECK(!yard.Download(yard.Barn)->_errored);
}

TEST("a download that ends half-way leaves no partial file") {
  Farmyard yard;
  const std::string request = "[CDN] WebRequest '" + yard.Server.GetUrl(yard.GetTarget("moo.webm")) + "' ";
  Shared<DownloadTracker> tracker = yard.DownloadHalfOfFilm();

  SUBCASE("it stalls") {
    // Five seconds are within the limit of ten; 5.1 more pass it.
    Clock::Sleep(5);
    yard.Manager->Update();
    CHECK(!tracker->_done);
    Clock::Sleep(5.1);
    yard.Manager->Update();
    CHECK(*tracker->_errorString == request + "timed out after 10.00 seconds.");
  }
  SUBCASE("all who wait for it give up") {
    Shared<DownloadTracker> other;
    yard.Manager->DownloadCustomDlcFile("moo.webm", other);
    // One of two has given up, so the transfer goes on for the other; it is aborted when both
    // have.
    tracker->_abortRequested = true;
    yard.Manager->Update();
    CHECK(other->_progress == 0.5f);
    CHECK(!tracker->_done);
    other->_abortRequested = true;
    yard.Manager->Update();
    CHECK(*tracker->_errorString == request + "aborted by user.");
    CHECK(other->_operations[0]->GetOperationResult() == DownloadResult::Aborted);
  }
  SUBCASE("the process is killed") {
    // The folder is put back as it was at that moment.
    const std::filesystem::path partial =
        AssetManagerUtil::GetDefaultDlcBundlesPath() / yard.ListDownloadFolder().at(0);
    // Dropping the manager ends the download in an orderly way, which a killed process can't, so
    // the bytes are kept to put them back for Restart to find.
    const std::string bytes = ReadFile(partial);
    yard.Manager = nullptr;
    WriteFile(partial, bytes);
    yard.Restart();
  }

  // Holds for each of the subcases, as doctest runs the test once for each.
  CHECK(yard.ListDownloadFolder().empty());
  CHECK(!yard.Manager->IsCustomDlcFileReady("moo.webm"));
}

TEST("a file of a changed hash or a wrong size is removed at the start and downloaded again") {
  Farmyard yard;
  yard.Download(yard.Farm);

  // Only the cow changes, so farm gets a new hash and barn keeps its own.
  yard.Content.Change({{"farm/cow.json", R"({"is": "Postcard", "greeting": "Boo", "answer": "barn/hay"})"}});
  yard.Restart();
  CHECK(yard.ListDownloadFolder() == FileNames{"barn"});
  CHECK(!yard.Settings->HasKey("Corvane.Crateforge.AssetManager.farm"));
  yard.Publish();
  CHECK(yard.Download(yard.Farm)->_operations.Count() == 1);
  const Shared<AssetLoader> loader = yard.NewLoader();
  CHECK(loader->Load<Postcard>(AssetReference::To("farm/cow"))->Greeting == "Boo");
  loader->Dispose();

  for (const char* name : {"barn", "farm"}) {
    // One byte short is enough: the file counts as missing at once, and is removed at the next
    // start.
    std::filesystem::resize_file(yard.Manager->GetDlcFilePath(name), yard.GetBytes(name).size() - 1);
  }
  CHECK(yard.Manager->GetMissingDlcAndDependenciesSize(yard.Barn) == yard.GetBytes("barn").size());
  yard.Restart();
  CHECK(yard.ListDownloadFolder().empty());
  CHECK(yard.Settings->GetString(AssetManager::ExistingBundlesPrefsKey, nullptr) == "");
}

TEST("the store's packs: one that is installed is ready at once, and what goes wrong is told") {
  Farmyard yard(true);
  const std::string pack = "p" + yard.GetHash("barn");
  const std::filesystem::path offered = yard.Content.GetFolders().Output / "StorePacks" / pack;
  Shared<DownloadTracker> tracker;
  std::string message = "PAD failed for '" + pack + "'.";

  SUBCASE("installed, but not recorded") {
    yard.Download(yard.Barn);
    // The pack stays installed and only the record of it is lost, so a single Update is enough to
    // find it again.
    yard.Settings->Clear();
    yard.Manager->DownloadDlcAndDependencies(yard.Barn, tracker);
    yard.Manager->Update();
    CHECK(tracker->_done);
    message = "";
  }
  SUBCASE("unknown to the store") { std::filesystem::remove_all(offered); }
  SUBCASE("another file") { WriteFile(offered / "barn", std::string(yard.GetBytes("barn").size(), '?')); }
  // A file lies where the folder of the packs has to be, so nothing can be written into it.
  SUBCASE("the disk doesn't take it") { WriteFile(Paths::GetPersistent() / "AssetPacks", "a file in its place"); }
  SUBCASE("empty") {
    std::filesystem::remove(offered / "barn");
    message = "PAD did not install pack '" + pack + "'.";
  }
  SUBCASE("given up") {
    yard.Manager->DownloadDlcAndDependencies(yard.Barn, tracker);
    tracker->_abortRequested = true;
    yard.Manager->Update();
    Step();
    message = "PAD download aborted: '" + pack + "'";
  }

  // Set already by the subcases that send their own request; the others have only spoiled the pack
  // or its place, and download it now.
  if (!tracker) tracker = yard.Download(yard.Barn);
  CHECK(tracker->_errorString.OrEmpty() == message);
  CHECK(yard.Manager->IsDlcReady(yard.Barn) == message.empty());
  CHECK(yard.Manager->GetDlcFilePath("barn").empty() != message.empty());
}

TEST("the store's packs of an earlier catalog are removed at the start, and the others stay") {
  Farmyard yard(true);
  Shared<DownloadTracker> film;
  yard.Manager->DownloadCustomDlcFile("moo.webm", film);
  yard.Download(yard.Farm);
  // The film was asked for first and so is installed by the time the farm is done: film, farm and
  // barn.
  CHECK(Native::AssetPacks::GetInstalled().Count() == 3);

  // The farm changes, and the film is dropped.
  yard.Content.Change({{"farm/cow.json", R"({"is": "Postcard", "greeting": "Boo"})"},
                       {"downloads.json", R"({"storageKey": "v1", "usesStorePacks": true,
                                              "references": {"packs/farm": ["farm"], "packs/barn": ["barn"]}})"}});
  yard.Restart();
  CHECK(Native::AssetPacks::GetInstalled().Items() == FileNames{"p" + yard.GetHash("barn")});
  CHECK(yard.Manager->GetDownloadedDlcFiles().Items() == FileNames{"barn"});
}

TEST("only a release build asks the production host") {
  const DlcUrlProviderCdnDefault urls("https://test", "https://live");
  // The name of the bundle takes no part in the path, which is storage key and hash. Production
  // gets the first host, and Release the second.
  CHECK(urls.GetUrl("farm", "v1", "ab", DlcBuildType::Production) == "https://test/v1/ab");
  CHECK(urls.GetUrl("farm", "v1", "ab", DlcBuildType::Release) == "https://live/v1/ab");
  // A value outside the enum is refused rather than sent to either host.
  CHECK_THROWS_WITH(urls.GetBaseUrl(static_cast<DlcBuildType>(7)), "Unhandled DLC build type 7.");
}

}  // namespace Testing
