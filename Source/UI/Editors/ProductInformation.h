#pragma once

/** What the program tells about its maker: in the about window, in the settings and in the diagnostic report. Whoever
    publishes it puts the real texts here. */
namespace ProductInformation
{
inline constexpr auto websiteAddress = "https://quorvex.example";
inline constexpr auto manualAddress = "https://quorvex.example/downloads/quorvex/Quorvex_Manual.pdf";
inline constexpr auto changelogAddress = "https://quorvex.example/downloads/quorvex/changelog.txt";

/** The folder with newer versions and example pieces, with a slash at its end. A build without it offers neither. */
inline constexpr auto downloadAddress = "";

inline constexpr auto supportAddress = "support@quorvex.example";
} // namespace ProductInformation
