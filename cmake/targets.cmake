# game_library(NAME SOURCES a.cpp ... LINKS ...)   a library with its sources and what it stands on
# game_test(NAME SOURCES a_test.cpp ... LINKS ... [LABELS network])
#   a test program; each of its cases runs as a test of its own. Those with threads or sockets have the label "network":
#   ./check --thread runs them under ThreadSanitizer.

# GAME_HEADER names the precompiled header: common_header, or screens_header for `ui` and all above it.

set(GAME_HEADER common_header)
include(GoogleTest)
add_custom_target(network_tests)

function(game_use_common_header name)
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(${name} REUSE_FROM ${GAME_HEADER})
endfunction()

function(game_library name)
  cmake_parse_arguments(ARG "" "" "SOURCES;LINKS" ${ARGN})
  add_library(${name} STATIC ${ARG_SOURCES})
  target_link_libraries(${name} PUBLIC ${ARG_LINKS})
  game_use_common_header(${name})
endfunction()

function(game_test name)
  cmake_parse_arguments(ARG "" "" "SOURCES;LINKS;LABELS" ${ARGN})
  add_executable(${name} ${ARG_SOURCES})
  target_link_libraries(${name} PRIVATE ${ARG_LINKS} GTest::gmock GTest::gtest_main)
  game_use_common_header(${name})
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} PROPERTIES TIMEOUT 300 LABELS "${ARG_LABELS}")
  if("network" IN_LIST ARG_LABELS)
    add_dependencies(network_tests ${name})
  endif()
endfunction()
