#ifdef __SANITIZE_ADDRESS__
// Mesa and fontconfig keep what they have once asked for until the program ends. To leave them out by name, their
// libraries must still be there when leaks are looked for.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions()
{
    return "leak:swrast_dri\nleak:libEGL\nleak:libgallium\nleak:libLLVM\nleak:libfontconfig\nleak:libX11";
}
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Where libraries keep things for each thread is only guessed: the search for leaks has ended there.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif
