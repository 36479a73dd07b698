#include "UI/Editors/ExampleSettings.h"

#include "Editors/ProductInformation.h"

std::vector<QvxSettingsPageSpec> exampleSettings()
{
    using Row = QvxSettingsRowSpec;
    const auto row = [] (Row::Kind kind, const juce::String& title, const juce::String& description)
    {
        Row spec;
        spec.key = spec.title = title;
        spec.description = description;
        spec.kind = kind;
        return spec;
    };

    auto scale = row (Row::Dropdown, "Interface scale", "The whole window, 50 to 300 per cent.");
    scale.choices = { "75%", "100%", "125%" };
    scale.selectedIndex = 1;
    auto tooltips =
        row (Row::Toggle,
             "Tooltips",
             "Short hints while the pointer rests on a control. The header and the transport bar carry them; "
             "the other screens follow one at a time.");
    tooltips.switchOn = true;
    auto language = row (Row::Choices, "Interface language", "The language of all texts.");
    language.choices = { "Auto", "English", "Deutsch" };
    const auto keyboard = row (Row::Text, "Keyboard", "Space plays and stops. F steps to the next finding.");

    auto volume = row (Row::Slider, "Preview volume", "The same level as the slider in the transport bar.");
    volume.sliderPosition = 0.7f;
    volume.valueText = "-0.6 dB";

    auto report = row (Row::Button, "Diagnostic report", "Bundles the log and the settings into one zip.");
    report.buttonText = "Generate";
    report.badgeText = "Recommended for bug reports";
    report.badgeShown = true;
    auto contact = row (Row::LabelledButton, "Contact", "Write to me directly. The button copies the address.");
    contact.buttonText = "Copy";
    contact.valueText = ProductInformation::supportAddress;

    return { { "Interface",
               "How big the window is, and which keys do what.",
               { { "Display", { scale, tooltips } },
                 { "Nothing here", {} },
                 { "Language", { language } },
                 { "Shortcuts", { keyboard } } } },
             { "Audio", "Where the preview plays and how loud.", { { "Output", { volume } } } },
             { "Support",
               "Where the files are, and how to reach me.",
               { { "Report", { report } }, { "Getting in touch", { contact } } } } };
}
