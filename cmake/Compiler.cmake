set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

include_directories(${PROJECT_SOURCE_DIR})

# -fPIC is what Qt asks of its users; the same for all lets them share one precompiled header.
add_compile_options(-fPIC -fno-semantic-interposition)
add_compile_options(-Wall -Wextra -Wpedantic -Wshadow=local -Wnon-virtual-dtor -Woverloaded-virtual -Wsuggest-override)
add_compile_options(-Wno-unused-parameter -Wno-missing-field-initializers)
# These see ghosts in the standard library as soon as the optimiser inlines it.
add_compile_options(-Wno-stringop-overflow -Wno-stringop-overread -Wno-array-bounds -Wno-restrict -Wno-maybe-uninitialized)

# What one clone or build folder has compiled, another takes from the cache: paths below the base are compared as they
# look from the build folder.
find_program(CCACHE ccache)
if(CCACHE)
  cmake_path(IS_PREFIX PROJECT_SOURCE_DIR ${PROJECT_BINARY_DIR} NORMALIZE builds_inside)
  if(builds_inside)
    set(cache_base ${PROJECT_SOURCE_DIR})
  else()
    set(cache_base ${PROJECT_BINARY_DIR})
  endif()
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1 CCACHE_NOHASHDIR=1
    CCACHE_BASEDIR=${cache_base} ${CCACHE})
  add_compile_options(-fpch-preprocess)
endif()

find_program(FAST_LINKER NAMES ld.mold ld.lld)
if(FAST_LINKER)
  string(REGEX REPLACE ".*/ld\\." "-fuse-ld=" linker_option ${FAST_LINKER})
  add_link_options(${linker_option})
endif()

# The standard headers, compiled once for all, and once more with those of the tests. Headers of our own stay out: they
# change.
set(standard_headers
  <algorithm> <array> <charconv> <chrono> <cmath> <concepts> <cstdint> <deque> <functional> <initializer_list> <iterator>
  <limits> <list> <map> <memory> <numeric> <optional> <set> <span> <sstream> <string> <string_view> <tuple> <type_traits>
  <typeinfo> <unordered_map> <unordered_set> <utility> <variant> <vector>)
function(precompile name)
  file(CONFIGURE OUTPUT ${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
  target_precompile_headers(${name} PRIVATE ${ARGN})
  # What the cache compares in place of the 80 MB of the precompiled header. The compiler it compares by itself.
  file(CONFIGURE OUTPUT CMakeFiles/${name}.dir/cmake_pch.hxx.gch.sum CONTENT "${GTest_VERSION} ${ARGN}")
endfunction()
precompile(standard_headers ${standard_headers})
precompile(test_headers ${standard_headers} <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(test_headers PRIVATE GTest::gmock)
