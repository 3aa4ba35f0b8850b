/*
 * Tests what the engine keeps on or gets from the device: preferences, the folder lock, the
 * window's size, the notices of the application, digests and packed data. Frame::Reset serves as
 * the end of a run, after which preferences are read from their file again. Files are written in
 * the persistent folder, and reported errors are taken by the test.
 */
#include "engine/core/Frame.h"
#include "engine/device/Application.h"
#include "engine/device/Digest.h"
#include "engine/device/EnginePreferences.h"
#include "engine/device/Files.h"
#include "engine/device/FolderLock.h"
#include "engine/device/Gzip.h"
#include "engine/device/Paths.h"
#include "engine/device/Window.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;
using namespace std::chrono_literals;

TEST("engine preferences are there in the next run, each with its kind") {
  EnginePreferences::SetInt("runs", 3);
  EnginePreferences::SetFloat("opacity", 1);
  EnginePreferences::SetString("name", "Mia \"M\"");
  EnginePreferences::SetInt("gone", 1);
  Application::NotifySuspending();
  // The key has to reach the file first; otherwise its absence after the reset would not show that
  // a removal is saved too.
  CHECK(ReadFile(Paths::GetPersistent() / "engine-preferences.json").find("gone") != std::string::npos);
  EnginePreferences::Remove("gone");
  Frame::Reset();

  CHECK(EnginePreferences::GetInt("runs") == 3);
  CHECK(EnginePreferences::GetFloat("opacity") == 1);
  // The 1 was stored as a float, so asking for an integer gives the default, although the number
  // is whole.
  CHECK(EnginePreferences::GetInt("opacity", -1) == -1);
  CHECK(EnginePreferences::GetString("name") == "Mia \"M\"");
  CHECK_FALSE(EnginePreferences::HasKey("gone"));
}

TEST("damaged engine preferences are reported and kept aside, every time") {
  const std::string path = Paths::GetPersistent() / "engine-preferences.json";
  // The first is cut off in the middle, the second is valid JSON but not an object.
  for (const char* damaged : {"{\"runs\":", "[]"}) {
    WriteFile(path, damaged);
    EnginePreferences::SetInt("runs", 1);
    ExpectError("The preferences can't be read");
    Frame::Reset();
  }
  CHECK(ReadFile(path + ".damaged") == "{\"runs\":");
  // The second damaged file gets a number, so that it doesn't overwrite the first.
  CHECK(ReadFile(path + ".damaged-2") == "[]");
  CHECK(EnginePreferences::GetInt("runs") == 1);
}

TEST("only one program at a time has the data") {
  const std::filesystem::path folder = Paths::GetPersistent() / "new";
  {
    const FolderLock first(folder, 0s);
    // The second lock tries for 60 milliseconds and then gives up. The first ends with its block,
    // after which the folder can be locked without waiting.
    CHECK_THROWS_AS(FolderLock(folder, 60ms), FileError);
  }
  CHECK_NOTHROW(FolderLock(folder, 0s));
}

TEST("in a window that is too wide or too narrow, the screen lies in the middle between bars") {
  struct Row {
    Vector2Int Window, Screen, Bars;
  };
  Window::LimitScreen(1, 4);
  // Shapes from 1:1 to 4:1 are allowed. A window of 2001 by 400 would have a screen 1600 wide, but
  // the 401 left over can't be split evenly, so the bars get 200 each and the screen the odd
  // pixel.
  for (const Row& row : {Row{{1280, 720}, {1280, 720}, {0, 0}}, Row{{2001, 400}, {1601, 400}, {200, 0}},
                         Row{{600, 1000}, {600, 600}, {0, 200}}, Row{{1600, 400}, {1600, 400}, {0, 0}}}) {
    Window::SetSize(row.Window.x, row.Window.y);
    CHECK(Vector2Int(Window::GetSize()) == row.Screen);
    CHECK(Window::GetBars() == row.Bars);
  }
}

TEST("a broken handler keeps neither a notice from the others nor the release of assets from ending") {
  int told = 0;
  for (Event<>* event : {&Application::OnQuitting, &Application::OnReleasingCaches}) {
    event->Add([] { throw InvalidOperationError("Broken"); }).Keep();
    event->Add([&] { ++told; }).Keep();
  }
  Application::NotifyQuitting();
  Application::NotifyQuitting();
  const Task<> release = Application::ReleaseUnreferencedAssets();
  Step();

  // Each event has a handler that throws before one that counts. Quitting is announced twice but
  // told once, and the release adds the other one.
  CHECK(told == 2);
  CHECK(release.IsSucceeded());
  CHECK(TakeErrors().size() == 2);
}

TEST("digests are the standard ones, and a packed stream that is cut short or holds too much is refused") {
  CHECK(ToHex(Sha1("abc")) == "a9993e364706816aba3e25717850c26c9cd0d89d");
  CHECK(ToHex(Sha256("abc")) == "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");

  const std::string text(100'000, 'x');
  const std::string packed = Gzip(text);
  CHECK((Gunzip(packed) == text));
  CHECK_FALSE(Gunzip(packed.substr(0, packed.size() - 1)));
  // This stream is whole and small when packed, but it would unpack to 1000 bytes more than the
  // limit.
  CHECK_FALSE(Gunzip(Gzip(std::string(LargestUnpackedSize + 1000, 'x'))));
}
