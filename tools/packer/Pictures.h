#pragma once
#include "stage/Sheet.h"
#include "tools/packer/Content.h"

namespace packer {
// A sheet of all pictures in the given files, SVG, PNG or JPEG. What a drawing cannot tell stands beside it in
// pictures.txt, a line a picture or a family of them (edges: left, bottom, right, top, in points):
//     cell-*    margin=16,20,16,10 fixed=66,82,66,60
//     s_1       from=l_1 size=160,160
std::string PackPictures(const Path& project, const std::vector<Path>& sources, Mistakes& mistakes);
void UseFonts(const Path& project); // the app's own, for drawings that hold text

std::vector<std::string> PictureNames(const Path& project, const std::vector<Path>& sources);

// An SVG text as pixels. Size 0: as large as it says. The folder is where it may find other pictures.
std::optional<Pixels> DrawSvg(const std::string& svg, const Path& folder, Vec2 size);
}
