/*
 * Cuts one of two parts out of a font with HarfBuzz: the rare part has the Chinese characters that
 * the common text lacks, the other has the rest. Together they cover each character of the font
 * once.
 */
#include "tools/packer/Fonts.h"
#include "stage/text/Characters.h"
#include <hb-subset.h>
#include <memory>

namespace packer {
// Turns a C function that frees a thing into a deleter for unique_ptr.
template <auto End> struct Ends {
    void operator()(auto* thing) const { End(thing); }
};

std::string PackFont(const std::string& font, const std::string& common, bool isRare)
{
    const std::unique_ptr<hb_blob_t, Ends<hb_blob_destroy>> blob(
        hb_blob_create(font.data(), unsigned(font.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr));
    const std::unique_ptr<hb_face_t, Ends<hb_face_destroy>> face(hb_face_create(blob.get(), 0));
    const std::unique_ptr<hb_set_t, Ends<hb_set_destroy>> daily(hb_set_create());
    for (std::string_view rest = common; !rest.empty();) {
        const Character character = FirstCharacter(rest);
        hb_set_add(daily.get(), character.code);
        rest.remove_prefix(character.length);
    }
    const std::unique_ptr<hb_subset_input_t, Ends<hb_subset_input_destroy>> input(hb_subset_input_create_or_fail());
    hb_set_t* wanted = hb_subset_input_unicode_set(input.get());
    hb_face_collect_unicodes(face.get(), wanted);
    // Starts before the first code and searches on from the last one, so deleting it does no harm.
    // If U+4E00 is not in common, the rare part keeps it and the other drops it; "A" goes the
    // other way.
    for (hb_codepoint_t code = HB_SET_VALUE_INVALID; hb_set_next(wanted, &code);)
        if (const bool isChinese = code >= 0x3400 && code < 0xA000;
            isRare != (isChinese && !hb_set_has(daily.get(), code)))
            hb_set_del(wanted, code);
    const std::unique_ptr<hb_face_t, Ends<hb_face_destroy>> part(hb_subset_or_fail(face.get(), input.get()));
    const std::unique_ptr<hb_blob_t, Ends<hb_blob_destroy>> made(hb_face_reference_blob(part.get()));
    unsigned length;
    const char* bytes = hb_blob_get_data(made.get(), &length);
    return { bytes, length };
}
}
