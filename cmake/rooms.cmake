# A room is one folder of src/: an object library of its own, with a test program of its own (README, "Working on it").

# The rooms of the platform, from the ground up: each may use those before it, and only those.
set(LUMO_PLATFORM_ROOMS core store screen rich appfw link trade calc)

# lumo_room(platform/core [libraries ...]): every .cpp of src/platform/core as object library platform_core, and the
# same objects as an archive, from which tests of the platform link just what they need.
function(lumo_room room)
  string(REPLACE "/" "_" target ${room})
  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${room}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_library(${target} OBJECT ${sources})
  target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${target} PRIVATE ${ARGN})
  target_precompile_headers(${target} REUSE_FROM pch)
  set_property(GLOBAL APPEND PROPERTY LUMO_ROOMS ${target})
  if(room MATCHES "^platform/")
    add_library(${target}_archive STATIC $<TARGET_OBJECTS:${target}>)
    set_target_properties(${target}_archive PROPERTIES LINKER_LANGUAGE CXX)
    target_link_libraries(${target}_archive PUBLIC ${ARGN})
  endif()
endfunction()

# lumo_link_platform(program store): links a program with a room of the platform and those below it, here store and core.
function(lumo_link_platform program room)
  list(FIND LUMO_PLATFORM_ROOMS ${room} floor)
  foreach(below RANGE ${floor} 0 -1)
    list(GET LUMO_PLATFORM_ROOMS ${below} name)
    if(TARGET platform_${name}_archive)
      target_link_libraries(${program} PRIVATE platform_${name}_archive)
    endif()
  endforeach()
endfunction()

# lumo_tests(platform/core): a test program from the .cpp files of tests/platform/core, when there are any. A room of
# the platform is linked with the rooms below it, every other one with the whole library.
function(lumo_tests room)
  string(REPLACE "/" "_" target test_${room})
  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${room}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(${target} ${sources})
  target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/tests)
  target_precompile_headers(${target} REUSE_FROM test_pch)
  if(room MATCHES "^platform/(.*)")
    target_link_libraries(${target} PRIVATE test_support_platform)
    lumo_link_platform(${target} ${CMAKE_MATCH_1})
  else()
    target_link_libraries(${target} PRIVATE test_support lumo)
  endif()
  target_link_libraries(${target} PRIVATE GTest::gtest GTest::gtest_main)
  add_test(NAME ${room} COMMAND ${target} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
endfunction()
