#!/bin/bash
# libc++, libc++abi and libunwind 19 for emscripten 3.1.6, with WebAssembly's exceptions. Its classes for threads are there,
# but starting one fails: a page has none.
set -e
W=${W:?the folder of the kit}
L=$W/source/llvm-toolchain-19
S=$W/emscripten/cache/sysroot
INC=$S/include/c++/v1
rm -rf "$INC"; mkdir -p "$INC"
cp -r $L/libcxx/include/. "$INC"/
rm -f "$INC"/*.in "$INC"/CMakeLists.txt
cp $L/libcxxabi/include/*.h "$INC"/
cp $L/libcxx/vendor/llvm/default_assertion_handler.in "$INC"/__assertion_handler
cat > "$INC"/__config_site <<'C'
#ifndef _LIBCPP___CONFIG_SITE
#define _LIBCPP___CONFIG_SITE
#define _LIBCPP_ABI_VERSION 2
#define _LIBCPP_ABI_NAMESPACE __2
#define _LIBCPP_HAS_MUSL_LIBC
#define _LIBCPP_HAS_THREAD_API_PTHREAD
#define _LIBCPP_HAS_NO_VENDOR_AVAILABILITY_ANNOTATIONS
#define _LIBCPP_HAS_NO_TIME_ZONE_DATABASE
#define _LIBCPP_PSTL_BACKEND_SERIAL
#define _LIBCPP_HARDENING_MODE_DEFAULT 2
#endif
C
cat "$(dirname "$0")/from_chars.h" >>"$INC"/charconv
O=$W/build/libcxx; rm -rf $O; mkdir -p $O
F="--target=wasm32-unknown-emscripten --sysroot=$S -O2 -DNDEBUG -fwasm-exceptions -mllvm -wasm-enable-sjlj -D_GNU_SOURCE -Xclang -iwithsysroot/include/compat"
CXX="/usr/lib/llvm-19/bin/clang++ $F -std=c++23 -nostdinc++ -isystem $INC -D_LIBCPP_BUILDING_LIBRARY -DLIBCXX_BUILDING_LIBCXXABI -D_LIBCPP_DISABLE_VISIBILITY_ANNOTATIONS -D_LIBCPP_REMOVE_TRANSITIVE_INCLUDES"
cd $L
{
for f in $(find libcxx/src -name '*.cpp' | grep -vE 'win32|ibm|xlocale_zos|int128|/support/|pstl/libdispatch|tzdb|time_zone|legacy_pointer|experimental'); do
  echo "$CXX -Ilibcxx/src -c $f -o $O/cxx_$(echo $f | tr / _).o"; done
for f in abort_message cxa_aux_runtime cxa_default_handlers cxa_demangle cxa_guard cxa_handlers cxa_virtual cxa_thread_atexit cxa_vector fallback_malloc stdlib_new_delete stdlib_exception stdlib_stdexcept stdlib_typeinfo private_typeinfo cxa_exception_storage cxa_exception cxa_personality; do
  echo "$CXX -D_LIBCXXABI_BUILDING_LIBRARY -D_LIBCXXABI_DISABLE_VISIBILITY_ANNOTATIONS -Ilibcxxabi/include -Ilibcxx/src -Ilibunwind/include -Ilibcxxabi/src -c libcxxabi/src/$f.cpp -o $O/abi_$f.o"; done
echo "/usr/lib/llvm-19/bin/clang $F -D_LIBUNWIND_HIDE_SYMBOLS -Ilibunwind/include -Ilibunwind/src -c libunwind/src/Unwind-wasm.c -o $O/unw_wasm.o"
} > $O/list
xargs -P"${JOBS:-4}" -d'\n' -I{} sh -c '{}' <$O/list
B=$S/lib/wasm32-emscripten; A=/usr/lib/llvm-19/bin/llvm-ar
rm -f $B/libc++-except.a $B/libc++abi-except.a $B/libunwind-except.a
$A rcs $B/libc++-except.a $O/cxx_*.o
$A rcs $B/libc++abi-except.a $O/abi_*.o
$A rcs $B/libunwind-except.a $O/unw_*.o
