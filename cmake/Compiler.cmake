set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

include_directories(${PROJECT_SOURCE_DIR})

# -fPIC is what Qt asks of its users; the same for all lets them share one precompiled header.
add_compile_options(-fPIC -fno-semantic-interposition)
add_compile_options(-Wall -Wextra -Wpedantic -Wshadow=local -Wnon-virtual-dtor -Woverloaded-virtual -Wsuggest-override)
add_compile_options(-Wno-unused-parameter -Wno-missing-field-initializers)

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  add_compile_options(-fpch-preprocess)
endif()

find_program(FAST_LINKER NAMES ld.mold ld.lld)
if(FAST_LINKER)
  string(REGEX REPLACE ".*/ld\\." "-fuse-ld=" linker_option ${FAST_LINKER})
  add_link_options(${linker_option})
endif()

# The standard headers, compiled once for all. Headers of our own stay out: they change.
file(CONFIGURE OUTPUT standard_headers.cpp CONTENT "")
add_library(standard_headers OBJECT ${CMAKE_CURRENT_BINARY_DIR}/standard_headers.cpp)
target_precompile_headers(standard_headers PRIVATE
  <algorithm> <array> <charconv> <chrono> <cmath> <concepts> <cstdint> <deque> <functional> <initializer_list> <iterator>
  <limits> <list> <map> <memory> <numeric> <optional> <set> <span> <sstream> <string> <string_view> <tuple> <type_traits>
  <typeinfo> <unordered_map> <unordered_set> <utility> <variant> <vector>)
function(use_standard_headers target)
  target_precompile_headers(${target} REUSE_FROM standard_headers)
endfunction()
