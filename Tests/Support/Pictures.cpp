#include "Support/Pictures.h"

juce::File picturesFolder()
{
    juce::File folder (QUORVEX_PICTURES);
    folder.createDirectory();
    return folder;
}

juce::Image writePicture (juce::Component& component, const juce::String& name)
{
    auto picture = component.createComponentSnapshot (component.getLocalBounds());
    auto file = picturesFolder().getChildFile (name + ".png");
    file.deleteFile();
    juce::FileOutputStream stream (file);
    juce::PNGImageFormat().writeImageToStream (picture, stream);
    return picture;
}
