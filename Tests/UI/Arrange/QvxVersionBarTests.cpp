#include "Arrange/QvxVersionBar.h"

#include "Kit/QuorvexLookAndFeel.h"
#include "Support/Pictures.h"
#include "Support/TestMouse.h"
#include "UI/Arrange/ExampleCards.h"

#include <gtest/gtest.h>

TEST (QvxVersionBar, Pictures)
{
    QuorvexLookAndFeel look;
    juce::LookAndFeel::setDefaultLookAndFeel (&look);
    {
        QvxVersionBar shelf;
        shelf.setSize (1440, 68);
        shelf.setCompareAvailable (true);
        shelf.setCards (exampleCards());
        shelf.selectCard (2, false);
        writePicture (shelf, "Version shelf");
        shelf.setCompareOn (true);
        shelf.scrollToCard (6);
        shelf.setHighlightedCards ({ false, false, false, false, true });
        shelf.setSize (1024, 68);
        writePicture (shelf, "Version shelf, comparing");
        shelf.setCards (exampleCards (3));
        shelf.setCompareOn (false);
        shelf.showNote ("Version 3 added");
        shelf.setSimilarExhausted (true);
        shelf.setSize (1440, 68);
        writePicture (shelf, "Version shelf, short");
    }
    juce::LookAndFeel::setDefaultLookAndFeel (nullptr);
}
