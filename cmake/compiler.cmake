# Flags for everything that is ours.
# A fused multiply-add would pick other spawn points on other processors; tests/compilers proves that these flags help.
set(exact_numbers -ffp-contract=off)
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers ${exact_numbers})
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
  # What is silenced takes files that are compiled as one for headers, and is wrong under the checkers.
  add_compile_options(-Wshadow=local -Wno-subobject-linkage -Wno-maybe-uninitialized)
  if(SOLVANE_CHECKED STREQUAL "thread")
    add_compile_options(-Wno-tsan)  # of the fences of a library, which keeps its own order besides
  endif()
endif()

if(SOLVANE_CHECKED)
  # Only here is a warning an error: a newer compiler's stops nobody who wants to play.
  add_compile_options(-Werror -fsanitize=${SOLVANE_CHECKED} -fno-sanitize-recover=undefined -fno-omit-frame-pointer -O0 -g1)
  add_link_options(-fsanitize=${SOLVANE_CHECKED} -no-pie)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  # Objects are shared between checkouts.
  set(CMAKE_CXX_COMPILER_LAUNCHER
      ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=include_file_mtime,include_file_ctime
      CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

find_program(MOLD NAMES mold lld)
if(MOLD)
  get_filename_component(linker ${MOLD} NAME)
  add_link_options(-fuse-ld=${linker})
endif()
