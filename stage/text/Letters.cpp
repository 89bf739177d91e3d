/*
 * Tells letters and decimal digits by their Unicode category; HarfBuzz numbers the five letter
 * categories in a row, so one range covers them.
 */
#include "stage/text/Letters.h"
#include <hb.h>

bool IsLetter(char32_t c)
{
    const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
    return (kind >= HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER
               && kind <= HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER)
        || kind == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER;
}
