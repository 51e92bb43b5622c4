# Refuses a compiler that gets coroutines wrong, and sets what holds for all our code.

if(NOT DEFINED COROUTINES_WORK)
  try_run(cases_result cases_compiled ${PROJECT_BINARY_DIR}/coroutine_cases
    ${PROJECT_SOURCE_DIR}/cmake/coroutine_cases.cpp
    CXX_STANDARD 20 CXX_STANDARD_REQUIRED ON)
  if(NOT cases_compiled OR NOT cases_result EQUAL 0)
    message(FATAL_ERROR "This compiler (${CMAKE_CXX_COMPILER}, ${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}) "
      "does not run C++20 coroutines rightly, and the game is made of them. Use clang 19: the presets name it, "
      "and ./setup installs it.")
  endif()
  set(COROUTINES_WORK TRUE CACHE INTERNAL "")
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
  set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE})
endif()

# clang asks for its memory in very many small steps. Where the C library takes it from the system in large ones, a file
# compiles in three quarters of the time.
find_program(ENV_PROGRAM env)
if(ENV_PROGRAM AND CMAKE_HOST_SYSTEM_NAME STREQUAL Linux)
  set_property(GLOBAL PROPERTY RULE_LAUNCH_COMPILE "${ENV_PROGRAM} GLIBC_TUNABLES=glibc.malloc.top_pad=67108864")
endif()

# CMake marks the precompiled headers as system headers, in which the compiler reports nothing. But message.h assigns
# the numbers of messages, which must not be cut to 32 bits in silence.
set(CMAKE_PCH_PROLOGUE "")

# Single-precision results must not depend on fused operations. clang warns of what libstdc++ 12 does inside its own
# std::stable_sort, wherever that is called.
add_compile_options(-Wall -Wextra -Wshorten-64-to-32 -Wno-missing-field-initializers -Wno-deprecated-declarations
  -ffp-contract=off)
# A server may name any number; sums of them go around the end of their range.
add_compile_options(-fwrapv)
add_link_options(-fuse-ld=lld)
