# The browser's toolchain: Debian's Emscripten, and the libraries that web-libraries.sh builds for it.

# Its tools are Python, faster without what a developer may have put before it; the linker asks Node for a
# parser, which Debian keeps there.
set(ENV{EMSDK_PYTHON} /usr/bin/python3)
set(ENV{NODE_PATH} /usr/share/nodejs)
set(environment ${CMAKE_COMMAND} -E env EMSDK_PYTHON=$ENV{EMSDK_PYTHON} NODE_PATH=$ENV{NODE_PATH})
find_program(CCACHE ccache)
if(CCACHE)
  list(APPEND environment EM_COMPILER_WRAPPER=${CMAKE_CURRENT_LIST_DIR}/cached)
endif()
foreach(language C CXX)
  set(CMAKE_${language}_COMPILER_LAUNCHER ${environment})
  set(CMAKE_${language}_LINKER_LAUNCHER ${environment})
endforeach()
set(CMAKE_CROSSCOMPILING_EMULATOR node --no-experimental-fetch)  # with it, programs seek their files online

if(NOT IS_DIRECTORY "${WEB_LIBRARIES}" AND NOT IS_BUILDING_WEB_LIBRARIES)
  execute_process(COMMAND ${CMAKE_CURRENT_LIST_DIR}/web-libraries.sh
    OUTPUT_VARIABLE built OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
  set(WEB_LIBRARIES ${built} CACHE PATH "Libraries built for the browser" FORCE)
endif()
list(APPEND CMAKE_FIND_ROOT_PATH ${WEB_LIBRARIES})
list(APPEND CMAKE_PREFIX_PATH ${WEB_LIBRARIES})
set(ENV{PKG_CONFIG_LIBDIR} ${WEB_LIBRARIES}/lib/pkgconfig)

include(/usr/share/emscripten/cmake/Modules/Platform/Emscripten.cmake)
