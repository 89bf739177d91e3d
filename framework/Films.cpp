#include "framework/Films.h"
#include "framework/BundleManager.h"
#include "net/NetWorkConfigUtils.h"
#include "net/Transport.h"
#include "utils/Folders.h"
#include "utils/Hashes.h"
#include <charconv>
#include <filesystem>

namespace files = std::filesystem;

namespace {
// A film on its way to the disk. Shared with the network, which goes on when nobody watches any more.
struct Arrival {
    explicit Arrival(std::string kept)
        : kept(std::move(kept))
    {
        static PerRun<int> count; // Whoever opens a film again while it arrives gets a file of its own.
        part = this->kept + "." + std::to_string(++*count) + ".part";
        std::error_code ignored;
        files::create_directories(files::path(part).parent_path(), ignored);
        disk.open(part, std::ios::binary | std::ios::trunc);
        source = FilmSource::Arriving(part);
    }

    void Take(const Transport::Answer& piece)
    {
        if (!piece.IsFine())
            return;
        if (const auto header = piece.headers.find("content-length"); header != piece.headers.end())
            std::from_chars(header->second.data(), header->second.data() + header->second.size(), length);
        disk.write(piece.body.data(), std::streamsize(piece.body.size())).flush();
        arrived += int64_t(piece.body.size());
        if (disk)
            source->Arrived(arrived, length);
    }

    void End(const Transport::Answer& answer)
    {
        disk.close();
        const bool isWhole = answer.IsFine() && disk && (length == 0 || arrived == length) && IsFilm();
        std::error_code error;
        if (isWhole)
            files::rename(part, kept, error); // Its reader goes on reading the same file.
        else
            files::remove(part, error);
        source->End(isWhole);
    }

    bool IsFilm() const // Some networks answer with a page of their own.
    {
        char begin[8] {};
        std::ifstream(part, std::ios::binary).read(begin, sizeof begin);
        return std::string_view(begin + 4, 4) == "ftyp";
    }

    std::string kept, part;
    std::ofstream disk;
    std::shared_ptr<FilmSource> source;
    int64_t arrived = 0, length = 0; // length 0: nobody told
};
}

std::shared_ptr<FilmSource> FindFilm(const std::string& from)
{
    if (from.find("://") == from.npos) {
        const std::string packaged = BundleManager::FileOf("CommonResources/Film/" + from);
        return FilmSource::File(packaged.empty() ? from : packaged);
    }
    const std::string own = NetWorkConfigUtils::FileUrl(""); // It may have another address the next time.
    const std::string name = from.starts_with(own) ? from.substr(own.size()) : from;
    const std::string kept = GlobalVariableUtils::FilmFolderPath() + MiscUtils::GetMd5Hash(name) + ".mp4";
    if (std::shared_ptr<FilmSource> source = FilmSource::File(kept))
        return source;
    const auto arrival = std::make_shared<Arrival>(kept);
    Transport::Current().Ask(
        { .url = from, .receive = [arrival](const Transport::Answer& piece) { arrival->Take(piece); } },
        [arrival](const Transport::Answer& answer) { arrival->End(answer); });
    return arrival->source;
}
