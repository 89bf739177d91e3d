#include "server/tests/ForgetfulDisk.h"
#include <atomic>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <sqlite3.h>
#include <vector>

using namespace server;

namespace {

struct Change {
    size_t place;
    std::string bytes;
    bool isCut; // The file ends at `place`.
};

struct Content {
    std::string synced;
    std::vector<Change> since;

    void Apply(const Change& change)
    {
        if (change.isCut)
            return synced.resize(change.place);
        synced.resize(std::max(synced.size(), change.place + change.bytes.size()));
        synced.replace(change.place, change.bytes.size(), change.bytes);
    }
};

std::mutex lock;
std::map<std::string, Content> contents;
bool hasPower = true;
sqlite3_vfs* real;

struct File {
    sqlite3_file base;
    Content* content; // None for files that no restart needs.
    sqlite3_file* real;
};

sqlite3_file* Real(sqlite3_file* file) { return reinterpret_cast<File*>(file)->real; }

int Close(sqlite3_file* file) { return Real(file)->pMethods->xClose(Real(file)); }
int Read(sqlite3_file* file, void* bytes, int size, sqlite3_int64 place)
{
    return Real(file)->pMethods->xRead(Real(file), bytes, size, place);
}
int Write(sqlite3_file* file, const void* bytes, int size, sqlite3_int64 place)
{
    const std::lock_guard guard(lock);
    if (!hasPower)
        return SQLITE_IOERR_WRITE;
    if (Content* content = reinterpret_cast<File*>(file)->content)
        content->since.push_back(
            { static_cast<size_t>(place), std::string(static_cast<const char*>(bytes), size), false });
    return Real(file)->pMethods->xWrite(Real(file), bytes, size, place);
}
int Truncate(sqlite3_file* file, sqlite3_int64 size)
{
    const std::lock_guard guard(lock);
    if (!hasPower)
        return SQLITE_IOERR_TRUNCATE;
    if (Content* content = reinterpret_cast<File*>(file)->content)
        content->since.push_back({ static_cast<size_t>(size), "", true });
    return Real(file)->pMethods->xTruncate(Real(file), size);
}
int Sync(sqlite3_file* file, int)
{
    const std::lock_guard guard(lock);
    if (!hasPower)
        return SQLITE_IOERR_FSYNC;
    if (Content* content = reinterpret_cast<File*>(file)->content) {
        for (const Change& change : content->since)
            content->Apply(change);
        content->since.clear();
    }
    return SQLITE_OK;
}
int Size(sqlite3_file* file, sqlite3_int64* size) { return Real(file)->pMethods->xFileSize(Real(file), size); }
int Lock(sqlite3_file* file, int kind) { return Real(file)->pMethods->xLock(Real(file), kind); }
int Unlock(sqlite3_file* file, int kind) { return Real(file)->pMethods->xUnlock(Real(file), kind); }
int CheckLock(sqlite3_file* file, int* is) { return Real(file)->pMethods->xCheckReservedLock(Real(file), is); }
int Control(sqlite3_file* file, int what, void* value)
{
    return Real(file)->pMethods->xFileControl(Real(file), what, value);
}
int SectorSize(sqlite3_file* file) { return Real(file)->pMethods->xSectorSize(Real(file)); }
int Traits(sqlite3_file* file) { return Real(file)->pMethods->xDeviceCharacteristics(Real(file)); }
int ShmMap(sqlite3_file* file, int page, int size, int extend, void volatile** memory)
{
    return Real(file)->pMethods->xShmMap(Real(file), page, size, extend, memory);
}
int ShmLock(sqlite3_file* file, int offset, int count, int flags)
{
    return Real(file)->pMethods->xShmLock(Real(file), offset, count, flags);
}
void ShmBarrier(sqlite3_file* file) { Real(file)->pMethods->xShmBarrier(Real(file)); }
int ShmUnmap(sqlite3_file* file, int isDelete) { return Real(file)->pMethods->xShmUnmap(Real(file), isDelete); }

constexpr sqlite3_io_methods methods { 2, Close, Read, Write, Truncate, Sync, Size, Lock, Unlock, CheckLock, Control,
    SectorSize, Traits, ShmMap, ShmLock, ShmBarrier, ShmUnmap, nullptr, nullptr };

std::string ContentOf(const std::string& path)
{
    std::ifstream stream(path, std::ios::binary);
    return { std::istreambuf_iterator<char>(stream), {} };
}

int Open(sqlite3_vfs*, const char* path, sqlite3_file* file, int flags, int* outFlags)
{
    File& ours = *reinterpret_cast<File*>(file);
    ours = { { nullptr }, nullptr, reinterpret_cast<sqlite3_file*>(&ours + 1) };
    const int result = real->xOpen(real, path, ours.real, flags, outFlags);
    if (result != SQLITE_OK)
        return result;
    ours.base.pMethods = &methods;
    const std::lock_guard guard(lock);
    if (path && flags & (SQLITE_OPEN_MAIN_DB | SQLITE_OPEN_WAL | SQLITE_OPEN_MAIN_JOURNAL)) {
        const auto [entry, isNew] = contents.try_emplace(path);
        if (isNew)
            entry->second.synced = ContentOf(path);
        ours.content = &entry->second;
    }
    return SQLITE_OK;
}

int Delete(sqlite3_vfs*, const char* path, int syncFolder)
{
    const std::lock_guard guard(lock);
    if (!hasPower)
        return SQLITE_IOERR_DELETE;
    if (const auto found = contents.find(path); found != contents.end())
        found->second = {};
    return real->xDelete(real, path, syncFolder);
}

}

const char* const ForgetfulDisk::name = "forgetful";

void ForgetfulDisk::Register()
{
    if (sqlite3_vfs_find(name))
        return;
    real = sqlite3_vfs_find(nullptr);
    static sqlite3_vfs layer;
    layer = *real;
    layer.pNext = nullptr;
    layer.zName = name;
    layer.szOsFile = static_cast<int>(sizeof(File)) + real->szOsFile;
    layer.xOpen = Open;
    layer.xDelete = Delete;
    sqlite3_vfs_register(&layer, 0);
}

void ForgetfulDisk::CutPower()
{
    const std::lock_guard guard(lock);
    hasPower = false;
}

void ForgetfulDisk::Return(const std::function<uint64_t()>& random)
{
    const std::lock_guard guard(lock);
    for (auto& [path, content] : contents) {
        for (const Change& change : content.since)
            if (random() % 2)
                content.Apply(change);
        std::filesystem::remove(path + "-shm");
        if (!std::filesystem::exists(path))
            continue;
        std::ofstream(path, std::ios::binary) << content.synced;
    }
    contents.clear();
    hasPower = true;
}
