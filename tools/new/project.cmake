# The CMakeLists.txt of that project
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}/build) # Programs know the project that they lie in.
include_directories(.)
part(fresh USES games_framework FOLDERS games/game98 pages/fresh PLAYED_BY pellavo-fresh)
add_executable(pellavo-fresh ${PROJECT_SOURCE_DIR}/main.cpp)
target_compile_definitions(pellavo-fresh PRIVATE APP_SERVER="" APP_UPLOAD_KEY="")
link_parts(pellavo-fresh fresh pages ${GAMES} gallery drive)
target_include_directories(pellavo-fresh PRIVATE ${PROJECT_SOURCE_DIR})

# Only its own bundles are made: the first time it begins with those of the app.
add_custom_target(fresh-bundles ALL
    COMMAND bash -c "[ -e bundles ] || cp -al \"$0\" ." ${PROJECT_BINARY_DIR}/bin/bundles
    COMMAND ${CMAKE_COMMAND} -E env ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:pellavo-fresh> pack --key ${PUBLISHER_KEY_FILE}
    WORKING_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY} DEPENDS pellavo-fresh bundles VERBATIM)
