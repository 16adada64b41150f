# Compiled files and the precompiled header are shared by all work trees of a user.
set(cache $ENV{XDG_CACHE_HOME})
if(NOT cache)
  set(cache $ENV{HOME}/.cache)
endif()
string(APPEND cache /sixfold)

find_program(CCACHE ccache)
if(CCACHE)
  file(CONFIGURE OUTPUT ccache.conf CONTENT "cache_dir = @cache@/ccache
base_dir = @CMAKE_SOURCE_DIR@
hash_dir = false
depend_mode = true
pch_external_checksum = true
sloppiness = pch_defines,time_macros,include_file_mtime,include_file_ctime
" @ONLY)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_CONFIGPATH=${CMAKE_BINARY_DIR}/ccache.conf ${CCACHE})
endif()

# Compiles SOURCES with FLAGS and with cmake/StandardHeaders.h, which is precompiled for those flags once for all trees.
# The file is named after all that went into it. It is written aside and renamed, since several trees may do so at once.
function(use_standard_headers)
  cmake_parse_arguments(PARSE_ARGV 0 arg "" "" "FLAGS;SOURCES")
  set(flags ${arg_FLAGS})
  set(compile ${CMAKE_CXX_COMPILER} ${flags} -x c++-header)
  set(source ${CMAKE_SOURCE_DIR}/cmake/StandardHeaders.h)
  execute_process(COMMAND ${compile} -E - INPUT_FILE ${source} OUTPUT_VARIABLE text COMMAND_ERROR_IS_FATAL ANY)
  string(SHA256 key "${CMAKE_CXX_COMPILER_VERSION} ${flags} ${text}")
  set(header ${cache}/headers/${key}.h)
  file(MAKE_DIRECTORY ${cache}/headers)

  if(NOT EXISTS ${header}.pch)
    string(RANDOM LENGTH 12 aside)
    set(aside ${header}.${aside})
    file(COPY_FILE ${source} ${aside})
    file(RENAME ${aside} ${header})
    execute_process(COMMAND ${compile} -Xclang -fno-pch-timestamp -fpch-instantiate-templates -MD -MF ${aside}.d
                            -o ${aside}.pch ${header} COMMAND_ERROR_IS_FATAL ANY)
    file(WRITE ${aside}.pch.sum ${key})  # what ccache reads in its place
    foreach(suffix .d .pch.sum .pch)
      file(RENAME ${aside}${suffix} ${header}${suffix})
    endforeach()
  endif()

  # Newer system headers need a new one.
  file(STRINGS ${header}.d used REGEX "^  /usr")
  list(TRANSFORM used REPLACE "^ +([^ ]+).*" "\\1")
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${used} ${source} ${header}.pch)
  set_source_files_properties(${arg_SOURCES} PROPERTIES COMPILE_OPTIONS "${flags};-include-pch;${header}.pch")
endfunction()
