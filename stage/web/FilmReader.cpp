#include "stage/film/FilmReader.h"

// A page has no libraries that come later: this one stands in its program.
std::unique_ptr<FilmReader> FilmReader::Open(Bytes& bytes, int soundRate)
{
    return std::unique_ptr<FilmReader>(MakeFilmReader(bytes, soundRate));
}
