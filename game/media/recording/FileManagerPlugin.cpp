/*
 * Passes a video's path over the Android bridge to the activity's file manager, to save it to the
 * gallery or to share it. The two calls differ in the name of the method they ask for.
 */
#include "game/media/recording/FileManagerPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::World {

void FileManagerPlugin::SaveVideo(const std::filesystem::path& path) {
  Enterprise::AndroidPluginManager::Instance().CallAnActivityRef("getFileManager", "saveFileToGallery",
                                                                 Text(path.string()), Text("video"));
}

void FileManagerPlugin::ShareVideo(const std::filesystem::path& path) {
  Enterprise::AndroidPluginManager::Instance().CallAnActivityRef("getFileManager", "shareFile", Text(path.string()),
                                                                 Text("video"));
}

}  // namespace Corvane::World
