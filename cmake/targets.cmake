# game_library(NAME SOURCES a.cpp ... LINKS ...)   a library with its sources and what it stands on
# game_test(NAME SOURCES a_test.cpp ... LINKS ... [LABELS network])
#   a test program; each of its cases runs as a test of its own. Those with threads or sockets have the label "network":
#   ./check --thread runs them under ThreadSanitizer.

# precompiled_header(NAME HEADERS a.h ... LINKS ... [OPTIONS -O0])   the options hold for all that use it
#   GAME_HEADER names the one that libraries and tests have; that of tests which play the whole game is PLAYED_HEADER.

set(GAME_HEADER common_header)
include(GoogleTest)
add_custom_target(network_tests)

function(precompiled_header name)
  cmake_parse_arguments(ARG "" "" "HEADERS;LINKS;OPTIONS" ${ARGN})
  add_library(${name} STATIC ${PROJECT_SOURCE_DIR}/src/common.cpp)
  target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${name} PRIVATE ${ARG_LINKS})
  target_precompile_headers(${name} PRIVATE ${ARG_HEADERS})
  target_compile_options(${name} PRIVATE -Xclang -fno-pch-timestamp PUBLIC ${ARG_OPTIONS})
  # The cache overlooks comments, and would bring one that the compiler then finds older than its headers.
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
endfunction()

function(game_use_common_header name)
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(${name} REUSE_FROM ${GAME_HEADER})
  target_compile_options(${name} PRIVATE $<TARGET_PROPERTY:${GAME_HEADER},INTERFACE_COMPILE_OPTIONS>)
endfunction()

function(game_library name)
  cmake_parse_arguments(ARG "" "" "SOURCES;LINKS" ${ARGN})
  add_library(${name} STATIC ${ARG_SOURCES})
  target_link_libraries(${name} PUBLIC ${ARG_LINKS})
  game_use_common_header(${name})
endfunction()

# game_spare(LIBRARY SOURCE...)   sources that the game wants to have, but doesn't use: a library of their own,
#   LIBRARY_spare, that only tests link. What the game begins to use must leave it.
function(game_spare library)
  game_library(${library}_spare SOURCES ${ARGN} LINKS ${library})
endfunction()

function(game_test name)
  cmake_parse_arguments(ARG "" "" "SOURCES;LINKS;LABELS" ${ARGN})
  add_executable(${name} ${ARG_SOURCES})
  target_link_libraries(${name} PRIVATE ${ARG_LINKS} GTest::gmock GTest::gtest_main)
  if("whole_game" IN_LIST ARG_LINKS AND DEFINED PLAYED_HEADER)
    set(GAME_HEADER ${PLAYED_HEADER})
    target_link_libraries(${name} PRIVATE played_rules)
  endif()
  game_use_common_header(${name})
  # The gateway's months and evenings take up to eight minutes under AddressSanitizer.
  set(most 300)
  if(CMAKE_CXX_FLAGS_DEBUG MATCHES "-fsanitize=address")
    set(most 1200)
  endif()
  gtest_discover_tests(${name} NO_PRETTY_VALUES DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} PROPERTIES TIMEOUT ${most} ENVIRONMENT TZ=UTC0 LABELS "${ARG_LABELS}")
  # ./check NAME runs these tests alone, and none of a neighbour that may be older.
  get_property(tests DIRECTORY PROPERTY TEST_INCLUDE_FILES)
  list(GET tests -1 tests)
  file(WRITE ${PROJECT_BINARY_DIR}/tests/alone/${name}/CTestTestfile.cmake "include([==[${tests}]==])\n")
  if("network" IN_LIST ARG_LABELS)
    add_dependencies(network_tests ${name})
  endif()
endfunction()

# folder_table(FOLDERS FILE PATTERN HEADER ... DECLARE ... BEGIN ... ROW ... END ...)
#   writes FILE, a table of the folders here that fit PATTERN and have what NEEDS names (a CMakeLists.txt), in their order:
#   so that no list names them. @Name@ stands for a folder's name with a capital letter, @name@ for the name itself.
#   FOLDERS is the list of them.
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
