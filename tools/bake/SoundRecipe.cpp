/*
 * Makes a sound by running sox on the words of a recipe. The words go to sox as separate arguments
 * without a shell, and the result comes back through the scratch file, which is removed once it is
 * read.
 */
#include "tools/bake/SoundRecipe.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <sstream>
#include <vector>

#include "engine/device/Files.h"
#include "tools/bake/BakeError.h"

namespace Bake {
namespace {

std::vector<std::string> SplitRecipe(const std::string& recipe) {
  std::vector<std::string> words;
  std::istringstream stream(recipe);
  for (std::string word; stream >> word;) {
    if (word.starts_with('#')) {
      // Drops the rest of the line: "synth 1 # beep" gives "synth" and "1". A `#` inside a word
      // stays part of it.
      std::getline(stream, word);
    } else {
      words.push_back(word);
    }
  }
  return words;
}

bool RunToSuccess(std::vector<std::string> command) {
  std::vector<char*> arguments;
  // The pointers lead into `command`, which therefore has to outlive the call; the list must end
  // with a null.
  for (std::string& word : command) arguments.push_back(word.data());
  arguments.push_back(nullptr);

  pid_t child = 0;
  int status = 0;
  if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) return false;
  // The status is zero only if the program exited by itself with code 0.
  return waitpid(child, &status, 0) == child && status == 0;
}

}  // namespace

std::string CookSoundRecipe(const std::string& file, const std::string& recipe, const std::filesystem::path& scratch) {
  // Any other first word sox might take for a file to write.
  const std::vector<std::string> effects = SplitRecipe(recipe);
  if (effects.empty() || effects.front() != "synth") throw BakeError(file, "a recipe begins with 'synth'");

  // -R fixes the random numbers, so that a recipe always gives the same file.
  std::vector<std::string> command = {"sox", "-R", "-V1", "-n", "-r", "44100", "-c", "1", "-t", "ogg", scratch};
  command.insert(command.end(), effects.begin(), effects.end());
  std::filesystem::create_directories(scratch.parent_path());
  if (!RunToSuccess(command)) throw BakeError(file, "sox could not make this sound");

  std::string sound = Engine::ReadFile(scratch);
  std::filesystem::remove(scratch);
  return sound;
}

}  // namespace Bake
