# Compilations are shared between all worktrees: paths below the source folder are seen relative to it.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
    CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_MAXSIZE=20G
    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    # While a precompiled header is made, its last version must not stand in for the text of the new one.
    set(makes_pch $<IN_LIST:$<TARGET_PROPERTY:NAME>,pch$<SEMICOLON>test_pch>)
    add_compile_options($<$<NOT:${makes_pch}>:-fpch-preprocess> -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
  endif()
endif()
