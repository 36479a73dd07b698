# A line may break after a space, also when an accent or a part of an emoji follows that makes one sign with the space. JUCE then
# reads behind the glyphs of the text, and now and then a name crashed the program. A mended copy takes the place of its file.
set(mended "${CMAKE_BINARY_DIR}/Juce/juce_graphics")
configure_file("${JUCE_MODULES}/juce_graphics/juce_graphics.cpp" "${mended}/juce_graphics.cpp" COPYONLY)

file(READ "${JUCE_MODULES}/juce_graphics/detail/juce_SimpleShapedText.cpp" layout)
string(REPLACE "const auto startingCluster =" "if (start == endIt) { ++glyphsIt; continue; } const auto startingCluster ="
    layout "${layout}")
file(GENERATE OUTPUT "${mended}/detail/juce_SimpleShapedText.cpp" CONTENT "${layout}")

get_target_property(sources juce_graphics INTERFACE_SOURCES)
list(TRANSFORM sources REPLACE "^.*/juce_graphics\\.cpp$" "${mended}/juce_graphics.cpp")
set_target_properties(juce_graphics PROPERTIES INTERFACE_SOURCES "${sources}")
set_source_files_properties("${mended}/juce_graphics.cpp" PROPERTIES INCLUDE_DIRECTORIES "${JUCE_MODULES}/juce_graphics")
