# Run by embed_folder while building: writes OUTPUT.h and OUTPUT.cpp with the bytes of FILES.
set(declarations "")
set(definitions "")
set(lookups "")
foreach(file IN LISTS FILES)
    get_filename_component(identifier "${file}" NAME_WE)
    string(MAKE_C_IDENTIFIER "${identifier}" identifier)
    file(READ "${file}" bytes HEX)
    string(LENGTH "${bytes}" size)
    math(EXPR size "${size} / 2")
    string(REGEX REPLACE "(..)" "0x\\1," bytes "${bytes}")
    string(APPEND declarations "extern const char* const ${identifier};\nextern const std::size_t ${identifier}Size;\n")
    string(APPEND definitions
        "static const unsigned char ${identifier}Bytes[] = {${bytes}0};\n"
        "const char* const ${identifier} = reinterpret_cast<const char*> (${identifier}Bytes);\n"
        "const std::size_t ${identifier}Size = ${size};\n")
    get_filename_component(fileName "${file}" NAME)
    string(APPEND lookups "    if (fileName == \"${fileName}\") return {${identifier}, ${size}};\n")
endforeach()
string(APPEND declarations "std::string_view find (std::string_view fileName);\n")
string(APPEND definitions
    "std::string_view find ([[maybe_unused]] std::string_view fileName)\n{\n${lookups}    return {};\n}\n")
file(WRITE "${OUTPUT}.h" "#pragma once\n#include <cstddef>\n#include <string_view>\nnamespace ${NAME}\n{\n${declarations}}\n")
file(WRITE "${OUTPUT}.cpp" "#include \"${NAME}.h\"\nnamespace ${NAME}\n{\n${definitions}}\n")
