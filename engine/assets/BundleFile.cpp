/*
 * Writes and reads the container in which baked assets are stored. Compose builds the whole file
 * in memory. The constructor opens such a file, and ReadHead checks its head and turns it into
 * entries; ReadBytes later fetches the bytes of one asset by its entry. Reading goes through
 * ReadRange, which holds each request against the size taken at opening. A range, checksum or head
 * that doesn't fit ends as DamagedBundleError.
 */
#include "engine/assets/BundleFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <cerrno>

#include "engine/device/Digest.h"
#include "engine/device/Files.h"

// The file: the mark, the head's size, the head's checksum, the head, the bytes of the assets in their order.
// The head: the bundle's name, the number of assets, and of each its GUID, path, fields and needs, and the size,
// checksum and presence of its bytes. Numbers have 32 bits, the lowest byte first; a text is its length and its bytes,
// a list its length and its items.

namespace Engine {
namespace {

constexpr std::string_view BundleMark = "BUNDLE01";
// The mark's 8 bytes, then 4 for the head's size and 4 for its checksum: 16 in all.
constexpr uint32_t BundleHeadOffset = BundleMark.size() + 8;

void AppendBundleNumber(std::string& bytes, uint32_t number) {
  // 258 becomes the bytes 2, 1, 0, 0, whatever the byte order of the machine.
  for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
}

void AppendBundleText(std::string& bytes, std::string_view text) {
  AppendBundleNumber(bytes, text.size());
  bytes += text;
}

/// Takes numbers and texts off the front of some bytes.
struct BundleCursor {
  // Only a view: the bytes under it must outlive the cursor and the texts taken from it, which
  // ReadHead therefore copies into strings.
  std::string_view Rest;

  std::string_view Take(size_t size) {
    // Checked before the view is cut, so a wrong length in the head can't lead past its end.
    if (size > Rest.size()) throw std::out_of_range("its head is cut short");
    const std::string_view taken = Rest.substr(0, size);
    Rest.remove_prefix(size);
    return taken;
  }

  uint32_t TakeNumber() {
    const auto* bytes = reinterpret_cast<const uint8_t*>(Take(4).data());
    // The top byte is made unsigned first, since a value of 128 or more shifted by 24 would not
    // fit an int.
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<uint32_t>(bytes[3]) << 24;
  }

  std::string_view TakeText() { return Take(TakeNumber()); }
};

}  // namespace

uint32_t BundleChecksum(std::string_view bytes) {
  return crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
}

// The first 16 bytes of the SHA-256 digest, each as two digits.
std::string BundleHash(std::string_view bytes) { return ToHex(Sha256(bytes).substr(0, 16)); }

bool HasHash(const std::filesystem::path& file, std::string_view hash) {
  const std::optional<std::string> bytes = TryReadFile(file);
  return bytes && BundleHash(*bytes) == hash;
}

std::string BundleFile::Compose(std::string_view name, const std::vector<StoredAsset>& assets) {
  std::string head;
  AppendBundleText(head, name);
  AppendBundleNumber(head, assets.size());
  for (const StoredAsset& asset : assets) {
    AppendBundleText(head, asset.Guid);
    AppendBundleText(head, asset.Path);
    AppendBundleText(head, asset.Fields);
    AppendBundleNumber(head, asset.Needs.size());
    for (const std::string& need : asset.Needs) AppendBundleText(head, need);
    AppendBundleNumber(head, asset.Bytes.size());
    AppendBundleNumber(head, BundleChecksum(asset.Bytes));
    // Tells an asset with empty bytes from one that has none, as both have the size 0.
    AppendBundleNumber(head, asset.HasBytes);
  }

  size_t size = BundleHeadOffset + head.size();
  for (const StoredAsset& asset : assets) size += asset.Bytes.size();

  std::string file(BundleMark);
  file.reserve(size);  // growing it would take twice the memory
  AppendBundleNumber(file, head.size());
  AppendBundleNumber(file, BundleChecksum(head));
  file += head;
  // This must be the order of the head: offsets aren't stored, and ReadHead derives them by adding
  // up the sizes.
  for (const StoredAsset& asset : assets) file += asset.Bytes;
  return file;
}

BundleFile::BundleFile(const std::filesystem::path& path) : _path(path) {
  _descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (_descriptor < 0) throw FileError("Could not open the bundle '" + path.string() + "'.");

  try {
    ReadHead();
  } catch (...) {
    // The destructor doesn't run for an object whose constructor throws, so the descriptor is
    // closed here.
    close(_descriptor);
    throw;
  }
}

BundleFile::~BundleFile() { close(_descriptor); }

// The try spans the whole function, so that a cursor running out at any point is reported as
// damage to this bundle.
void BundleFile::ReadHead() try {
  struct stat status;
  // If this fails, the size stays 0 and the first ReadRange reports the damage.
  if (fstat(_descriptor, &status) == 0) _size = status.st_size;

  const std::string front = ReadRange(0, BundleHeadOffset);
  BundleCursor cursor{front};
  if (cursor.Take(BundleMark.size()) != BundleMark) ThrowDamaged("it does not begin as a bundle does");
  // Taken in a statement of its own, because the order in which a call's arguments are evaluated
  // is not fixed.
  const uint32_t headSize = cursor.TakeNumber();
  const std::string head = ReadChecked(BundleHeadOffset, headSize, cursor.TakeNumber());

  cursor.Rest = head;
  _name = cursor.TakeText();
  // With a head of 100 bytes and assets of 50 and 30, the offsets are 116 and 166. The sum has 64
  // bits, as many 32-bit sizes can together exceed 4 GB.
  uint64_t offset = uint64_t{BundleHeadOffset} + headSize;
  for (uint32_t left = cursor.TakeNumber(); left > 0; --left) {
    Entry& entry = _entries.emplace_back();
    entry.Guid = cursor.TakeText();
    entry.Path = cursor.TakeText();
    entry.Fields = cursor.TakeText();
    for (uint32_t needs = cursor.TakeNumber(); needs > 0; --needs) entry.Needs.emplace_back(cursor.TakeText());
    entry.BytesOffset = offset;
    entry.BytesSize = cursor.TakeNumber();
    entry.BytesChecksum = cursor.TakeNumber();
    entry.HasBytes = cursor.TakeNumber() != 0;
    offset += entry.BytesSize;
  }
} catch (const std::out_of_range& error) {
  ThrowDamaged(error.what());
}

std::string BundleFile::ReadBytes(const Entry& entry) const {
  return ReadChecked(entry.BytesOffset, entry.BytesSize, entry.BytesChecksum);
}

std::string BundleFile::ReadChecked(uint64_t offset, uint32_t size, uint32_t checksum) const {
  std::string bytes = ReadRange(offset, size);
  if (BundleChecksum(bytes) != checksum) ThrowDamaged("a checksum is wrong");
  return bytes;
}

std::string BundleFile::ReadRange(uint64_t offset, uint32_t size) const {
  // Comes before the buffer is made, so a false size doesn't first claim memory for it.
  if (offset + size > _size) ThrowDamaged("it is cut short");

  std::string bytes(size, '\0');
  // pread may deliver less than was asked: after 60 of 100 bytes, the next round asks for 40 at 60
  // further on. It leaves the descriptor's own position alone, so threads can read at the same
  // time.
  for (size_t filled = 0; filled < size;) {
    const ssize_t count = pread(_descriptor, bytes.data() + filled, size - filled, offset + filled);
    if (count < 0 && errno == EINTR) continue;
    // A count of 0 means that the file ended early; without this case the loop would never finish.
    if (count <= 0) ThrowDamaged("it can't be read");
    filled += count;
  }
  return bytes;
}

void BundleFile::ThrowDamaged(std::string_view reason) const {
  throw DamagedBundleError("The bundle '" + _path.string() + "' is damaged: " + std::string(reason) + ".");
}

}  // namespace Engine
