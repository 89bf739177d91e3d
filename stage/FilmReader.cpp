/*
 * Loads film.so at the first call and lets it make the readers; the statics keep a failure too, so
 * each later call throws again.
 */
#include "stage/film/FilmReader.h"
#include <dlfcn.h>
#include <stdexcept>

std::unique_ptr<FilmReader> FilmReader::Open(Bytes& bytes, int soundRate)
{
    static void* const library = dlopen("film.so", RTLD_NOW | RTLD_LOCAL);
    static const auto make = library ? decltype(&MakeFilmReader)(dlsym(library, "MakeFilmReader")) : nullptr;
    if (!make)
        throw std::runtime_error("films cannot be played here: film.so is missing");
    return std::unique_ptr<FilmReader>(make(bytes, soundRate));
}
