# Functions that add libraries and tests.

# The precompiled header of all libraries and tests that are added from here on. Folders set another one for theirs.
set(GAME_HEADER common_header)
include(GoogleTest)
add_custom_target(network_tests)

# precompiled_header(screens_header HEADERS <screens.h> LINKS protocol [OPTIONS -O0])
#
# Adds a precompiled header. Everything that uses it is compiled with these options, too.
function(precompiled_header name)
  cmake_parse_arguments(ARG "" "" "HEADERS;LINKS;OPTIONS" ${ARGN})
  add_library(${name} STATIC ${PROJECT_SOURCE_DIR}/src/common.cpp)
  target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${name} PRIVATE ${ARG_LINKS})
  target_precompile_headers(${name} PRIVATE ${ARG_HEADERS})
  target_compile_options(${name} PRIVATE -Xclang -fno-pch-timestamp PUBLIC ${ARG_OPTIONS})
  # ccache ignores changes of comments. It would return a file that the compiler refuses as older than its headers.
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
endfunction()

function(game_use_common_header name)
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(${name} REUSE_FROM ${GAME_HEADER})
  target_compile_options(${name} PRIVATE $<TARGET_PROPERTY:${GAME_HEADER},INTERFACE_COMPILE_OPTIONS>)
endfunction()

# game_library(shop SOURCES shop.cpp piggy.cpp LINKS ui)
#
# Adds a library. LINKS are the libraries that it needs.
function(game_library name)
  cmake_parse_arguments(ARG "" "" "SOURCES;LINKS" ${ARGN})
  add_library(${name} STATIC ${ARG_SOURCES})
  target_link_libraries(${name} PUBLIC ${ARG_LINKS})
  game_use_common_header(${name})
endfunction()

# game_spare(ui loop_list.cpp picker.cpp)
#
# Adds a library for code that the game doesn't use yet: `ui_spare`. Only tests link it. To use a file in the game, move
# it to the SOURCES of `ui`.
function(game_spare library)
  game_library(${library}_spare SOURCES ${ARGN} LINKS ${library})
endfunction()

# game_test(shop_test SOURCES shop_test.cpp LINKS whole_game [LABELS network])
#
# Adds a test program. Each of its test cases runs in a process of its own. Give tests with threads or sockets the label
# "network": ./check --thread runs them with ThreadSanitizer. Tests that link `whole_game` use PLAYED_HEADER as their
# precompiled header, and the fixtures in tests/.
function(game_test name)
  cmake_parse_arguments(ARG "" "" "SOURCES;LINKS;LABELS" ${ARGN})
  add_executable(${name} ${ARG_SOURCES})
  target_link_libraries(${name} PRIVATE ${ARG_LINKS} GTest::gmock GTest::gtest_main)
  if("whole_game" IN_LIST ARG_LINKS AND DEFINED PLAYED_HEADER)
    set(GAME_HEADER ${PLAYED_HEADER})
    target_link_libraries(${name} PRIVATE played_rules)
  endif()
  game_use_common_header(${name})
  # In seconds. Tests that play for months take up to eight minutes with AddressSanitizer.
  set(timeout 300)
  if(CMAKE_CXX_FLAGS_DEBUG MATCHES "-fsanitize=address")
    set(timeout 1200)
  endif()
  gtest_discover_tests(${name} NO_PRETTY_VALUES DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} PROPERTIES TIMEOUT ${timeout} ENVIRONMENT TZ=UTC0 LABELS "${ARG_LABELS}")
  # `./check shop` uses this file to run only these tests. Other test programs in the folder may be out of date.
  get_property(tests DIRECTORY PROPERTY TEST_INCLUDE_FILES)
  list(GET tests -1 tests)
  file(WRITE ${PROJECT_BINARY_DIR}/tests/alone/${name}/CTestTestfile.cmake "include([==[${tests}]==])\n")
  if("network" IN_LIST ARG_LABELS)
    add_dependencies(network_tests ${name})
  endif()
endfunction()

# folder_table(features ${CMAKE_CURRENT_BINARY_DIR}/features.cpp *
#   HEADER "#include \"ui/feature_registry.h\""
#   DECLARE "namespace @Name@ { void Add(FeatureRegistry& registry); }"
#   BEGIN "void AddFeatures(FeatureRegistry& all) {"
#   ROW "  @Name@::Add(all);"
#   END "}")
#
# Writes a C++ file that names each folder, so that nobody has to keep a list of machines or features. This example
# takes the folders beside the CMakeLists.txt that fit the pattern * and contain a CMakeLists.txt themselves. With
# `NEEDS machine.cpp`, they must contain that file instead.
#
# The C++ file has HEADER, a line DECLARE for each folder, BEGIN, a line ROW for each folder, and END. @name@ stands for
# the folder's name, and @Name@ for the same with a capital letter. The first argument, `features`, is set to the list
# of folders.
function(folder_table folders file pattern)
  cmake_parse_arguments(PARSE_ARGV 3 ARG "" "HEADER;DECLARE;BEGIN;ROW;END;NEEDS" "")
  if(NOT ARG_NEEDS)
    set(ARG_NEEDS CMakeLists.txt)
  endif()
  file(GLOB found CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} ${pattern}/${ARG_NEEDS})
  set(declared "")
  set(rows "")
  set(names "")
  foreach(path ${found})
    get_filename_component(name ${path} DIRECTORY)
    get_filename_component(name ${name} NAME)
    if(name IN_LIST names)
      continue()
    endif()
    string(SUBSTRING ${name} 0 1 first)
    string(SUBSTRING ${name} 1 -1 rest)
    string(TOUPPER ${first} first)
    string(REPLACE "@Name@" "${first}${rest}" declare "${ARG_DECLARE}")
    string(REPLACE "@Name@" "${first}${rest}" row "${ARG_ROW}")
    string(REPLACE "@name@" "${name}" declare "${declare}")
    string(REPLACE "@name@" "${name}" row "${row}")
    string(APPEND declared "${declare}\n")
    string(APPEND rows "${row}\n")
    list(APPEND names ${name})
  endforeach()
  file(CONFIGURE OUTPUT ${file} CONTENT "${ARG_HEADER}\n\n${declared}\n${ARG_BEGIN}\n${rows}${ARG_END}\n" @ONLY)
  set(${folders} ${names} PARENT_SCOPE)
endfunction()
