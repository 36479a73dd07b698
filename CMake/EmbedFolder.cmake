# embed_folder (TARGET NAME FOLDER) builds the files of a folder into a target. `#include <NAME.h>` then offers for each
# file its bytes with a closing zero and their count, named after the file: NAME::en and NAME::enSize for "en.txt".
# NAME::find ("en.txt") gives the same bytes, or none when the folder lacks the file; the folder itself may be missing.
function(embed_folder target name folder)
    file(GLOB files CONFIGURE_DEPENDS "${folder}/*")
    set(output "${CMAKE_BINARY_DIR}/Embedded/${name}")
    add_custom_command(
        OUTPUT "${output}.cpp" "${output}.h"
        COMMAND "${CMAKE_COMMAND}" "-DFILES=${files}" "-DNAME=${name}" "-DOUTPUT=${output}"
                -P "${CMAKE_SOURCE_DIR}/CMake/WriteEmbedded.cmake"
        DEPENDS ${files} "${CMAKE_SOURCE_DIR}/CMake/WriteEmbedded.cmake"
        VERBATIM)
    target_sources(${target} PRIVATE "${output}.cpp" "${output}.h")
    set_source_files_properties("${output}.cpp" PROPERTIES SKIP_PRECOMPILE_HEADERS ON)
    target_include_directories(${target} PUBLIC "${CMAKE_BINARY_DIR}/Embedded")
endfunction()
