# Compilations are shared between all worktrees: paths below the source folder are seen relative to it.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_MAXSIZE=20G
    CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}=. $<$<CXX_COMPILER_ID:GNU>:-fpch-deps>)
endif()

set(CMAKE_PCH_PROLOGUE "")  # keeps the warnings of our own headers
if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
  set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)  # CMake's own form never hits in another worktree
endif()

# lumo_pch(name headers ...): precompiled headers that targets reuse. Each worktree precompiles for itself, uncached,
# since the result holds its paths. ccache reads the constant .sum in its place and learns the headers inside from the
# dependency file (CCACHE_DEPEND and -fpch-deps: keep both), so it notices a change in them.
function(lumo_pch name)
  file(CONFIGURE OUTPUT ${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
  target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/tests)
  target_precompile_headers(${name} PRIVATE ${ARGN})
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
  foreach(kind gch pch)
    file(CONFIGURE OUTPUT CMakeFiles/${name}.dir/cmake_pch.hxx.${kind}.sum CONTENT "${name}")
  endforeach()
endfunction()
