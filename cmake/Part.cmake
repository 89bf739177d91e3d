# part(NAME [USES part…] [PACKAGES pkg-config-name…] [LIBS library…] [FOLDERS folder…])
#
# Makes an object library of the .cpp files in this folder and below (or in FOLDERS only), and of tests/*.cpp one
# test program, NAME-tests. Each tests/*.lua plays the app and is a test by itself. Object files and not an archive: a component that only templates name must not be dropped.
function(part name)
    cmake_parse_arguments(PART "" "" "USES;PACKAGES;LIBS;FOLDERS" ${ARGN})
    set(patterns *.cpp)
    if(PART_FOLDERS)
        list(TRANSFORM PART_FOLDERS APPEND /*.cpp OUTPUT_VARIABLE patterns)
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
    file(GLOB_RECURSE inner ${CMAKE_CURRENT_SOURCE_DIR}/*/CMakeLists.txt)
    foreach(list ${inner}) # A part of its own.
        get_filename_component(folder ${list} DIRECTORY)
        list(FILTER sources EXCLUDE REGEX "^${folder}/")
    endforeach()
    set(tests ${sources})
    list(FILTER sources EXCLUDE REGEX "/tests/|/main\\.cpp$")
    list(FILTER tests INCLUDE REGEX "/tests/")

    add_library(${name} OBJECT ${sources})
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR})
    target_compile_options(${name} PRIVATE -Wall -Wextra -Wno-missing-field-initializers -Werror)
    target_compile_options(${name} PUBLIC -Wno-invalid-offsetof)
    target_link_libraries(${name} PUBLIC Threads::Threads ${PART_LIBS})
    foreach(package ${PART_PACKAGES})
        if(NOT TARGET PkgConfig::${package})
            pkg_check_modules(${package} REQUIRED IMPORTED_TARGET GLOBAL ${package})
        endif()
        target_link_libraries(${name} PUBLIC PkgConfig::${package})
    endforeach()

    # A program must name every part whose objects it wants: all_parts() lists them.
    set(all ${name})
    foreach(used ${PART_USES})
        target_link_libraries(${name} PUBLIC ${used})
        get_target_property(below ${used} PARTS)
        list(APPEND all ${below})
    endforeach()
    list(REMOVE_DUPLICATES all)
    set_target_properties(${name} PROPERTIES PARTS "${all}")

    set(patterns *.lua)
    if(PART_FOLDERS)
        list(TRANSFORM PART_FOLDERS APPEND /*.lua OUTPUT_VARIABLE patterns)
    endif()
    file(GLOB_RECURSE scripts CONFIGURE_DEPENDS ${patterns})
    list(FILTER scripts INCLUDE REGEX "/tests/")
    foreach(list ${inner})
        get_filename_component(folder ${list} DIRECTORY)
        list(FILTER scripts EXCLUDE REGEX "^${folder}/")
    endforeach()
    foreach(script ${scripts})
        file(RELATIVE_PATH title ${CMAKE_CURRENT_SOURCE_DIR} ${script}) # "home/tests/tabs.lua"
        string(REGEX REPLACE "(^|/)tests/(.*)\\.lua$" "\\1\\2" title ${title}) # "home/tabs"
        set(seen ${CMAKE_BINARY_DIR}/played/${name}/${title}) # its pictures
        file(MAKE_DIRECTORY ${seen})
        add_test(NAME "${name}: ${title}.lua" COMMAND pellavo drive ${script} WORKING_DIRECTORY ${seen})
        set_tests_properties("${name}: ${title}.lua" PROPERTIES TIMEOUT 300)
    endforeach()

    if(tests)
        add_executable(${name}-tests ${tests})
        target_compile_options(${name}-tests PRIVATE -Wall -Wextra -Wno-missing-field-initializers -Werror)
        link_parts(${name}-tests ${name})
        target_link_libraries(${name}-tests PRIVATE GTest::gtest GTest::gmock GTest::gtest_main)
        gtest_discover_tests(${name}-tests TEST_PREFIX "${name}: " DISCOVERY_MODE PRE_TEST
            WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} PROPERTIES TIMEOUT 120)
    endif()
endfunction()

# Links a program with parts and all that they use.
function(link_parts program)
    set(all)
    foreach(part ${ARGN})
        get_target_property(below ${part} PARTS)
        list(APPEND all ${below})
    endforeach()
    list(REMOVE_DUPLICATES all)
    target_link_libraries(${program} PRIVATE ${all})
endfunction()

find_package(GTest REQUIRED)
include(GoogleTest)
