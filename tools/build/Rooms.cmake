# How folders become libraries and programs. Sources are found, never listed.

find_package(PkgConfig REQUIRED)

# The headers that nearly every source includes, compiled once for all. A change in one of ours compiles everything.
set(CMAKE_PCH_PROLOGUE "")  # without which they would get no warnings
file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/precompiled.cpp CONTENT "")
add_library(precompiled OBJECT ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_precompile_headers(precompiled PRIVATE
  <algorithm> <array> <atomic> <charconv> <cmath> <coroutine> <deque> <filesystem> <functional> <map> <memory>
  <mutex> <optional> <set> <span> <stop_token> <string> <string_view> <unordered_map> <unordered_set> <variant>
  <vector> <fmt/core.h> <glm/glm.hpp> <glm/gtc/quaternion.hpp>
  <engine/assets/AssetReference.h> <engine/core/Format.h> <engine/core/Log.h> <engine/scene/Transform.h>
  <engine/types/AuthoredEvent.h>)

# Gives a target neighbours that are compiled as one file. A batch names its files from the root, so that all work trees
# share it in ccache. Beside one of EDITED_SOURCES all are compiled alone, each on a core of its own, and optimised less.
function(add_batch target)
  if(NOT ARGN)
    return()
  endif()
  set(is_edited OFF)
  foreach(source IN LISTS ARGN)
    if(source IN_LIST EDITED_SOURCES)
      set(is_edited ON)
    endif()
  endforeach()

  if(is_edited)
    list(TRANSFORM ARGN PREPEND ${PROJECT_SOURCE_DIR}/ OUTPUT_VARIABLE files)
    set_source_files_properties(${files} PROPERTIES COMPILE_OPTIONS -Og)
  else()
    string(MAKE_C_IDENTIFIER ${ARGV1} name)
    set(files ${PROJECT_BINARY_DIR}/batches/${name}.cpp)
    list(TRANSFORM ARGN REPLACE "(.+)" "#include \"\\1\"\n" OUTPUT_VARIABLE text)
    list(JOIN text "" text)
    file(CONFIGURE OUTPUT ${files} CONTENT "${text}")
  endif()
  target_sources(${target} PRIVATE ${files})
endfunction()

# Gives a target the sources below a folder, less those named after it, in batches of about six. A file's own name
# decides whether a batch may begin with it, so a new file changes the batch that it joins and seldom another.
function(add_sources_below target folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
  if(ARGN)
    list(REMOVE_ITEM sources ${ARGN})
  endif()
  set(batch "")
  set(last_room "")
  foreach(source IN LISTS sources)
    cmake_path(GET source PARENT_PATH parent)
    string(REGEX MATCH "^[^/]+(/[^/]+)?" room ${parent})
    string(MD5 hash ${source})
    list(LENGTH batch size)
    if(NOT room STREQUAL last_room OR size GREATER_EQUAL 8 OR (size GREATER_EQUAL 4 AND hash MATCHES "^[0-5]"))
      add_batch(${target} ${batch})
      set(batch "")
      set(last_room ${room})
    endif()
    list(APPEND batch ${source})
  endforeach()
  add_batch(${target} ${batch})
  target_precompile_headers(${target} REUSE_FROM precompiled)
endfunction()

# Lets a target use libraries, named as pkg-config knows them. Only their include folders and link lines are
# taken: other flags would make the precompiled header unusable.
function(use_libraries target)
  foreach(library IN LISTS ARGN)
    string(MAKE_C_IDENTIFIER ${library} name)
    pkg_check_modules(${name} REQUIRED QUIET ${library})
    target_include_directories(${target} SYSTEM PRIVATE ${${name}_INCLUDE_DIRS})
    target_link_libraries(${target} PUBLIC ${${name}_LINK_LIBRARIES})
  endforeach()
endfunction()

function(add_room folder)
  string(MAKE_C_IDENTIFIER ${folder} room)
  add_library(${room} OBJECT ${PROJECT_BINARY_DIR}/precompiled.cpp)
  add_sources_below(${room} ${folder})
  use_libraries(${room} ${ARGN})
  set_property(GLOBAL APPEND PROPERTY ROOMS ${room})
endfunction()

# A program of the sources below a folder and all rooms. The rooms are linked whole, because registered classes
# are reached by their names alone.
function(add_program name folder)
  add_executable(${name})
  add_sources_below(${name} ${folder})
  use_libraries(${name} ${ARGN})
  get_property(rooms GLOBAL PROPERTY ROOMS)
  target_link_libraries(${name} PUBLIC ${rooms})
endfunction()

# A program whose sources, but for Main.cpp, are also the library NAME_parts, for the tests.
function(add_tested_program name folder)
  add_library(${name}_parts OBJECT)
  add_sources_below(${name}_parts ${folder} ${folder}/Main.cpp)
  use_libraries(${name}_parts ${ARGN})
  add_executable(${name} ${PROJECT_SOURCE_DIR}/${folder}/Main.cpp)
  target_precompile_headers(${name} REUSE_FROM precompiled)
  get_property(rooms GLOBAL PROPERTY ROOMS)
  target_link_libraries(${name} PUBLIC ${rooms} ${name}_parts)
endfunction()

# Bakes a folder into the one of the target's name. The bake itself knows whether there is anything to do. Its libraries
# keep memory to the end, which is no leak, and large pages halve its time.
function(add_content name bake folder)
  add_custom_target(${name} ALL
    COMMAND ${CMAKE_COMMAND} -E env ASAN_OPTIONS=detect_leaks=0 GLIBC_TUNABLES=glibc.malloc.hugetlb=1
            $<TARGET_FILE:${bake}> ${folder}
            ${PROJECT_BINARY_DIR}/${name} ${PROJECT_SOURCE_DIR}/build/bake-cache
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}
    COMMENT "Baking ${folder}"
    VERBATIM)
  add_dependencies(${name} ${bake})
endfunction()

# A script as a test. Its data folder and its pictures are under scripts/ in the build folder.
function(add_script_test name program script)
  add_test(NAME ${name}
           COMMAND ${PROJECT_SOURCE_DIR}/tools/build/run-script $<TARGET_FILE:${program}> ${script}
                   ${PROJECT_BINARY_DIR}/scripts/${name} --check-drawing
           WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
endfunction()
