/*
 * Draws one tall SVG of the bundles that have a source in a given folder, and writes it as a PNG.
 * The command calls Pack, then DrawContactSheet goes through the bundles once for each kind, reads
 * their packed files back and lets ContactSheet add each to one growing body. The layout runs like
 * text: Tile makes room at x and y, the caller draws there and then moves x on itself. Mistakes
 * from packing stand at the top.
 */
#include "stage/Image.h"
#include "tools/packer/Pack.h"
#include "tools/packer/Pictures.h"
#include "tools/packer/Pinyin.h"
#include "tools/packer/Voices.h"
#include "utils/Command.h"
#include "utils/Json.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <unistd.h>
#include <utility>

namespace packer {
// One picture of everything that a folder adds to the app, to be looked at.
struct ContactSheet {
    static constexpr int width = 1440, edge = 24;

    // Elements in the order in which they are drawn. The svg element around them comes last, when
    // the height is known.
    std::string body;
    int x = edge, y = edge, rowHeight = 0;

    // Replaces the two characters that would be read as markup within an element's text. Quotes
    // stay, so the result does not belong in an attribute.
    static std::string Escape(std::string_view text)
    {
        std::string safe;
        for (const char letter : text)
            safe += letter == '<' ? "&lt;" : letter == '&' ? "&amp;" : std::string(1, letter);
        return safe;
    }

    // As SVG has it, atY is the baseline of the text and not its top, so callers add some height
    // to y.
    void Text(int atX, int atY, int size, std::string_view text, std::string_view colour = "#4A3358")
    {
        body += fmt::format(R"(<text x="{}" y="{}" font-family="TivoraRound Heavy" font-size="{}" fill="{}">{}</text>)",
            atX, atY, size, colour, Escape(text));
    }

    // Ends the current row. On an empty row rowHeight is 0, so a second call moves nothing.
    void Break()
    {
        y += rowHeight;
        x = edge, rowHeight = 0;
    }

    void Heading(std::string_view text)
    {
        Break();
        Text(x, y + 44, 28, text);
        y += 62;
    }

    // Room for one more thing; it starts at x and y.
    void Tile(int tileWidth, int tileHeight)
    {
        // The right border is 1440 - 24 = 1416. Picture tiles are 226 wide, so six fit: the sixth
        // ends at 24 + 6 * 226 = 1380, a seventh would end at 1606.
        if (x + tileWidth > width - edge)
            Break();
        rowHeight = std::max(rowHeight, tileHeight);
    }

    void AddPictures(const Bundle& bundle, const Sheet& sheet)
    {
        Heading(fmt::format("{}   {} pictures", bundle.name, sheet.Pictures().size()));
        for (const SheetPicture& picture : sheet.Pictures()) {
            // Finds the source by its file name in lower case, without folder and ending. The
            // sheet shows this source, not the packed pixels.
            const auto drawing = std::ranges::find_if(bundle.sources,
                [&](const Path& source) { return Lower(std::filesystem::path(source).stem()) == picture.name; });
            if (drawing == bundle.sources.end()) // The same drawing in another size
                continue;
            constexpr int side = 104;
            Tile(2 * side + 18, side + 44);
            for (const int dark : { 0, 1 })
                body += fmt::format(
                    R"(<rect x="{0}" y="{1}" width="{2}" height="{2}" fill="{3}"/><image x="{4}" y="{5}" width="{6}" height="{6}" xlink:href="{7}"/>)",
                    x + dark * side, y, side, dark ? "#3E3C82" : "#FFF6E3", x + dark * side + 4, y + 4, side - 8,
                    *drawing);
            Text(x, y + side + 16, 13, picture.name);
            Text(x, y + side + 31, 11,
                fmt::format(
                    "{:.0f} × {:.0f}{}", picture.size.x, picture.size.y, picture.IsNinePart() ? ", nine parts" : ""),
                "#806A8C");
            x += 2 * side + 18;
        }
    }

    void AddSound(const Path& project, const Bundle& bundle, const Waves& waves)
    {
        const Listen as = bundle.kind == Kind::Music ? Listen::Music : Listen::Sound;
        const Heard heard = Measure(waves, as);
        const Result<SpokenLine> line = ReadSpokenLine(bundle.line);
        // Four narrow tiles fit in a row, as 24 + 4 * 338 = 1376. A line of more than 40 bytes,
        // some 14 Chinese characters, takes the room of two.
        const int tileWidth = line && line->text.size() > 40 ? 676 : 338, tileHeight = 92;
        Tile(tileWidth, tileHeight);
        body +=
            fmt::format(R"(<rect x="{}" y="{}" width="{}" height="{}" rx="14" fill="#FFF"/><path stroke="#8E7AE4" d=")",
                x, y, tileWidth - 12, tileHeight - 10);
        constexpr int bars = 100;
        // Each bar shows the strongest sample of its hundredth. With 48000 samples bar 0 covers 0
        // to 479; a peak of 0.5 draws from y + 16 downwards, 25 long. The added 1 leaves a dot
        // where there is silence.
        for (int i = 0; i < bars; ++i) {
            const size_t from = waves.samples.size() * i / bars, to = waves.samples.size() * (i + 1) / bars;
            float most = 0;
            for (size_t k = from; k < to; ++k)
                most = std::max(most, std::abs(waves.samples[k]));
            body += fmt::format("M{} {:.1f}v{:.1f}", x + tileWidth - 116 + i, y + 28 - most * 24, most * 48 + 1);
        }
        body += "\"/>";
        // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name stays.
        Text(x + 12, y + 22, 15, bundle.name.substr(bundle.name.rfind('/') + 1));
        Text(x + 12, y + 40, 12,
            fmt::format("{:.2f} s   {:.1f} LUFS   peak {:.1f}", heard.seconds, heard.loudness, heard.peak), "#806A8C");
        if (bundle.kind == Kind::Line && line) {
            Text(x + 12, y + 58, 14, line->text);
            std::string words;
            if (const Result<std::vector<Phrase>> phrases = ToPhrases(project, line->text))
                for (const Phrase& phrase : *phrases)
                    words += phrase.words + " ";
            Text(x + 12, y + 74, 11, words, "#1A7B5C");
        }
        if (as == Listen::Music)
            Text(x + 12, y + 58, 12, fmt::format("seam {:.2f}", heard.seam), "#806A8C");
        x += tileWidth;
    }

    void AddText(const Bundle& bundle, const std::string& bytes)
    {
        // Two fill a row to the border: 720 - 24 = 696, and 24 + 2 * 696 = 1416.
        constexpr int tileWidth = width / 2 - edge;
        Tile(tileWidth, 28);
        const Result<Json> table = Json::Parse(bytes);
        Text(x, y + 18, 15, bundle.name);
        Text(x + tileWidth - 120, y + 18, 15,
            table ? fmt::format("{} rows", table->Count()) : fmt::format("{} bytes", bytes.size()), "#806A8C");
        x += tileWidth;
    }
};

// Also sets size, since the height is known only after everything has its place.
static std::string DrawContactSheet(
    const Path& project, const Path& bundles, const Path& folder, const Packed& packed, Vec2& size)
{
    ContactSheet sheet;
    for (const Mistake& mistake : packed.mistakes) {
        sheet.Text(
            sheet.x, sheet.y + 20, 16, fmt::format("{}:{}: {}", mistake.file, mistake.line, mistake.text), "#B23C3C");
        sheet.y += 24;
    }
    // Pictures have no heading here because AddPictures writes one for each bundle. HotFix and
    // Plain are not listed, so they do not appear.
    const std::pair<Kind, std::string_view> sections[] = { { Kind::Picture, "" }, { Kind::Sound, "Sounds" },
        { Kind::Music, "Music" }, { Kind::Line, "Spoken lines" }, { Kind::Table, "Tables" },
        { Kind::Template, "Templates" } };
    // heading is a copy that is emptied once written, so it stands above the first bundle only,
    // and a section without bundles gets none.
    for (auto [kind, heading] : sections)
        for (const Bundle& bundle : packed.bundles) {
            // Sources are named from the project's folder, so folder must be written that way too.
            const bool isHere =
                std::ranges::any_of(bundle.sources, [&](const Path& source) { return source.starts_with(folder); });
            // Packed files lie under their names in lower case. One that cannot be read is passed
            // over.
            const Result<std::string> bytes = ReadFile(bundles + "/" + Lower(bundle.name));
            if (bundle.kind != kind || !isHere || !bytes)
                continue;
            if (!heading.empty())
                sheet.Heading(std::exchange(heading, ""));
            if (kind == Kind::Picture)
                sheet.AddPictures(bundle, *Sheet::Read(*bytes));
            else if (kind == Kind::Table || kind == Kind::Template)
                sheet.AddText(bundle, *bytes);
            else
                sheet.AddSound(project, bundle, *ReadWaves(bundles + "/" + Lower(bundle.name)));
        }
    // Moves y below the last row, on which the height depends.
    sheet.Break();
    size = { ContactSheet::width, float(sheet.y + ContactSheet::edge) };
    return fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{0}" height="{1}"><rect width="{0}" height="{1}" fill="#E9E4F7"/>{2}</svg>)",
        size.x, size.y, sheet.body);
}

static int RunContent(std::span<char*> arguments)
{
    const Path project = ProjectFolder(), bundles = PackedFolder();
    const Path folder = arguments.empty() ? "content" : arguments[0];
    const bool isWritten = arguments.size() == 3 && arguments[1] == std::string_view("--png");
    const Path png = isWritten ? arguments[2] : bundles + ".png";
    Vec2 size;
    const std::string svg = DrawContactSheet(project, bundles, folder, Pack(), size);
    // The images are linked by paths from the project's folder, so the path given with the drawing
    // lies there.
    const std::optional<Pixels> pixels = DrawSvg(svg, project + "/sheet.svg", size);
    if (!pixels || !WriteFile(png, WritePng(*pixels))) {
        fmt::print(stderr, "{} cannot be written\n", png);
        return 1;
    }
    fmt::print("{}\n", png);
    // execlp replaces this process and returns only when it fails; the command then still ends
    // with 0, as the picture is written.
    if (!isWritten) // The desktop's own viewer shows it; without a desktop its place is told above.
        execlp("xdg-open", "xdg-open", png.c_str(), nullptr);
    return 0;
}

static const Command content { "content", "FOLDER [--png FILE]  a contact sheet of all that a folder adds to the app",
    RunContent };
}
