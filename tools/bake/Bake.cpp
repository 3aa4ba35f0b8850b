/*
 * Bakes the content folder into the output folder, unless a stamp from the last bake shows that
 * nothing has changed. The stamp joins the state of the program, the content and the output, so a
 * change to any of them leads to a new bake. Otherwise the sources are read, checked and shipped
 * in that order, and the new stamp comes last.
 */
#include "tools/bake/Bake.h"

#include <set>
#include <thread>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "tools/bake/ContentCheck.h"
#include "tools/bake/ContentFolder.h"
#include "tools/bake/IdLedger.h"
#include "tools/bake/Shipment.h"

namespace Bake {
namespace {

constexpr const char* StampName = "stamp";

std::string DescribeFile(const std::filesystem::directory_entry& file) {
  return Engine::Format("{0} {1} {2}\n", file.path().string(), file.file_size(),
                        file.last_write_time().time_since_epoch().count());
}

/// Changes when a file below the folder comes, goes or is written.
std::string StampOfFolder(const std::filesystem::path& folder) {
  // Folders are listed in no fixed order; the set sorts the lines, so equal folders give equal
  // hashes.
  std::set<std::string> lines;
  std::error_code noSuchFolder;
  constexpr auto followingLinks = std::filesystem::directory_options::follow_directory_symlink;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, followingLinks, noSuchFolder)) {
    // The stamp can't be part of the hash that is written into it.
    if (entry.is_regular_file() && entry.path() != folder / StampName) lines.insert(DescribeFile(entry));
  }

  std::string listing;
  for (const std::string& line : lines) listing += line;
  return Engine::BundleHash(listing) + "\n";
}

}  // namespace

Report Run(const Folders& folders) {
  // The program counts too: its classes decide what content is right.
  const std::filesystem::directory_entry program(std::filesystem::read_symlink("/proc/self/exe"));
  // Taken before the content is read, so a file written during the bake makes the next run bake
  // again.
  const std::string input = DescribeFile(program) + StampOfFolder(folders.Content);
  if (Engine::TryReadFile(folders.Output / StampName) == input + StampOfFolder(folders.Output)) {
    return {.WasUpToDate = true};
  }

  Workshop workshop(folders.Cache);
  ContentFolder content(folders.Content, workshop);
  const Downloads downloads = Downloads::Read(folders.Content);
  {
    // Joined at the end of the block, even when the check throws, so the thread is done before
    // Finish is called or the workshop goes.
    const std::jthread besides([&] { workshop.TakeKept(); });
    ContentCheck(content.GetSources(), downloads).Run();
  }
  const IdLedger ledger(folders.Content, content.GetSavedIds());

  Report report = {.Assets = static_cast<int>(content.GetSources().size())};
  report.PagesAndSoundsMade = workshop.Finish();
  report.FilesWritten = Shipment(content.GetSources(), downloads, folders.Content).WriteTo(folders.Output);
  ledger.Keep();
  Engine::WriteFile(folders.Output / StampName, input + StampOfFolder(folders.Output));
  return report;
}

}  // namespace Bake
