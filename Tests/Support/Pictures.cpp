#include "Support/Pictures.h"

#include "Kit/QvxButton.h"
#include "Kit/QvxDragNumber.h"
#include "Kit/QvxDropdown.h"
#include "Kit/QvxRoleChip.h"
#include "Kit/QvxSegmented.h"
#include "Kit/QvxSplitter.h"

#include <gtest/gtest.h>

juce::File picturesFolder()
{
    juce::File folder (QUORVEX_PICTURES);
    folder.createDirectory();
    return folder;
}

template <typename... Kinds>
static bool isOneOf (const juce::Component& part)
{
    return ((dynamic_cast<const Kinds*> (&part) != nullptr) || ...);
}

/** How much of its text a control has no room for. Dropdowns end theirs in dots, for users name what they list. */
template <typename... Kinds>
static int missingWidth (const juce::Component& part)
{
    const auto missingIn = [&part] (const auto* control)
    { return control != nullptr ? control->getIdealWidth() - part.getWidth() : 0; };
    return std::max ({ missingIn (dynamic_cast<const Kinds*> (&part))... });
}

static bool isInSight (const juce::Component& part)
{
    auto takesClicks = false, childrenTakeClicks = false;
    part.getInterceptsMouseClicks (takesClicks, childrenTakeClicks);
    return part.isVisible() && ! part.getBounds().isEmpty() && takesClicks;
}

static std::string describe (const juce::Component& part)
{
    const auto name = part.getName().isNotEmpty() ? part.getName() : juce::String (typeid (part).name());
    return (name + " at " + part.getBounds().toString()).toStdString();
}

/** A control may lie on a surface such as a list or a strip, but not on another control, nor a surface on a surface. */
static void expectWholeParts (const juce::Component& parent)
{
    const auto scrolls = dynamic_cast<const juce::Viewport*> (parent.getParentComponent()) != nullptr;
    std::vector<const juce::Component*> controls, surfaces;

    for (const auto* part : parent.getChildren())
    {
        const auto isControl = isOneOf<juce::Button,
                                       juce::Slider,
                                       juce::TextEditor,
                                       QvxDragNumber,
                                       QvxDropdown,
                                       QvxSegmented,
                                       QvxSplitter> (*part);

        if (! isControl && part->isVisible() && part->getNumChildComponents() > 0)
            expectWholeParts (*part);
        else if (isInSight (*part))
        {
            EXPECT_TRUE (scrolls || parent.getLocalBounds().contains (part->getBounds())) << describe (*part);
            EXPECT_LE ((missingWidth<QvxButton, QvxDragNumber, QvxRoleChip, QvxSegmented> (*part)), 0)
                << describe (*part);

            auto& others = isControl ? controls : surfaces;
            for (const auto* other : others)
                EXPECT_FALSE (part->getBounds().intersects (other->getBounds()))
                    << describe (*part) << " covers " << describe (*other);

            others.push_back (part);
        }
    }
}

juce::Image writePicture (juce::Component& component, const juce::String& name)
{
    const testing::ScopedTrace trace (__FILE__, __LINE__, name.toStdString());
    expectWholeParts (component);

    auto picture = component.createComponentSnapshot (component.getLocalBounds());
    auto file = picturesFolder().getChildFile (name + ".png");
    file.deleteFile();
    juce::FileOutputStream stream (file);
    juce::PNGImageFormat().writeImageToStream (picture, stream);
    return picture;
}
