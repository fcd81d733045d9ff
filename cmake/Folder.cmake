add_custom_target(tests)  # all test programs
set(test_shards 8)        # parts into which each is divided, so that they run side by side

# folder(NAME [FLOORS folder...] [USES library...] [TESTS_USE library...])
# Makes the library NAME from the folder's sources and the program NAME_tests from the *_test.cpp beside them.
# FLOORS names folders in it from the lowest to the highest. Each becomes a library of its own, which uses the one below;
# what lies above them all is the rest. The folders of a floor `parts/*` don't see each other either, only what lies beside
# them. An include that goes up or sideways stops the build.
# A folder without sources yet is an empty library, so that others can already name it.
function(folder name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "FLOORS;USES;TESTS_USE")
  set(below ${arg_USES})
  set(taken "")
  foreach(floor IN LISTS arg_FLOORS)
    string(REPLACE "/*" "" path ${floor})
    library(${name}_${path} "${name}/${floor}" "" "${below}")
    set(below ${name}_${path})
    list(APPEND taken ${path})
  endforeach()
  library(${name} ${name} "${taken}" "${below}")

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${name}/*_test.cpp)
  if(tests)
    add_executable(${name}_tests ${tests})
    target_link_libraries(${name}_tests ${name} ${arg_TESTS_USE} GTest::gmock GTest::gtest_main)
    target_precompile_headers(${name}_tests REUSE_FROM test_headers)
    add_dependencies(tests ${name}_tests)
    foreach(part RANGE 1 ${test_shards})
      math(EXPR index "${part} - 1")
      add_test(NAME ${name}.${part} COMMAND ${name}_tests --gtest_brief=1 WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
      set_tests_properties(${name}.${part} PROPERTIES TIMEOUT 600 ENVIRONMENT
        "QT_QPA_PLATFORM=offscreen;GTEST_TOTAL_SHARDS=${test_shards};GTEST_SHARD_INDEX=${index}")
    endforeach()
  endif()
endfunction()

# library(NAME FOLDER "folder in it that is left out;..." "library that it uses;...")
function(library name folder without uses)
  string(REPLACE "/*" "" path ${folder})
  file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${path}/*.h)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${path}/*.cpp)
  foreach(other IN LISTS without)
    list(FILTER headers EXCLUDE REGEX "/${path}/${other}/")
    list(FILTER sources EXCLUDE REGEX "/${path}/${other}/")
  endforeach()
  list(FILTER sources EXCLUDE REGEX "(_test|/main)\\.cpp$")

  if(sources)
    add_library(${name} STATIC ${sources})
    if(JOIN_SOURCES)
      join(${name} "${sources}")
    endif()
    target_precompile_headers(${name} REUSE_FROM standard_headers)
    set(scope PUBLIC)
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_link_libraries(${name} ${scope} ${uses})
  target_sources(${name} ${scope} FILE_SET HEADERS BASE_DIRS ${PROJECT_SOURCE_DIR} FILES ${headers})
  set_target_properties(${name} PROPERTIES VERIFY_INTERFACE_HEADER_SETS ON)
  if("Qt6::Widgets" IN_LIST uses)
    set_target_properties(${name} PROPERTIES AUTOMOC ON)
  endif()
  check_includes(${name} ${folder} "${headers};${sources}" "${uses}")
endfunction()

# Lets the sources of a folder share one compilation, which reads their headers once. Folders stay as they are when a file
# comes, so that it never brings two strangers together.
function(join name sources)
  set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  target_compile_options(${name} PRIVATE -Wno-subobject-linkage)  # a joined source looks like a header to it
  foreach(source IN LISTS sources)
    cmake_path(GET source PARENT_PATH folder)
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
    string(REPLACE "/" "_" folder ${folder})
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder})
  endforeach()
endfunction()

# Reads the include lines before anything compiles: all headers share one root, so the compiler can't refuse any.
function(check_includes name folder files uses)
  set(below "")
  foreach(used IN LISTS uses)
    get_property(seen GLOBAL PROPERTY seen_with_${used})
    list(APPEND below ${seen})
  endforeach()
  string(REPLACE "/*" "" path ${folder})
  set_property(GLOBAL PROPERTY seen_with_${name} ${path} ${below})
  add_custom_command(OUTPUT ${name}.includes DEPENDS ${files} ${PROJECT_SOURCE_DIR}/scripts/check_includes
    COMMAND scripts/check_includes "${folder}" "${below}"
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_CURRENT_BINARY_DIR}/${name}.includes
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} COMMENT "Checking what ${folder} includes" VERBATIM)
  add_custom_target(${name}_includes DEPENDS ${name}.includes)
  add_dependencies(${name} ${name}_includes)
endfunction()

# program(NAME SOURCE [USES library...])
function(program name source)
  cmake_parse_arguments(PARSE_ARGV 2 arg "" "" "USES")
  if(EXISTS ${PROJECT_SOURCE_DIR}/${source})
    add_executable(${name} ${source})
    target_link_libraries(${name} ${arg_USES})
    target_precompile_headers(${name} REUSE_FROM standard_headers)
  endif()
endfunction()

# benchmarks(FOLDER [USES library...])
# Makes the program FOLDER_benchmarks from all sources of the folder. Nobody runs it but people.
function(benchmarks folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(sources)
    add_executable(${folder}_benchmarks ${sources})
    target_link_libraries(${folder}_benchmarks ${arg_USES} benchmark::benchmark_main)
    target_precompile_headers(${folder}_benchmarks REUSE_FROM standard_headers)
    add_dependencies(tests ${folder}_benchmarks)  # so that a change that they don't survive is noticed
  endif()
endfunction()
