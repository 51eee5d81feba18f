# Flags for everything that is ours.
# A fused multiply-add would pick other spawn points on other processors; tests/compilers proves that these flags help.
set(exact_numbers -ffp-contract=off)
add_compile_options(-Wall -Wextra -Wshadow=local -Wno-missing-field-initializers -Werror ${exact_numbers}
                    -Wno-subobject-linkage)  # which takes files that are compiled as one for headers

if(SOLVANE_CHECKED)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer -O0 -g1)
  add_link_options(-fsanitize=address,undefined)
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
