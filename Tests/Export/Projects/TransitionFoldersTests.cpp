#include "Projects/TransitionFolders.h"

#include "Export/Plan/ExampleSong.h"

#include <gtest/gtest.h>

TEST (TransitionFolders, NoTwoProjectsShareOne)
{
    ExampleSong song;
    const auto folderFor = [&song] (const char* project)
    { return transitionFolderFor (song.request(), juce::File (project)).getFullPathName(); };

    song.addTrack ("Lost", "");
    EXPECT_EQ (folderFor ("/stems/Song.rpp"), "");

    song.addTrack ("Drums", "/stems/drums.wav");
    const juce::String plain = "/stems/Quorvex FX/Song 1.rpp";
    EXPECT_EQ (folderFor ("/stems/Song 1.rpp"), plain);

    juce::StringArray folders { plain };
    for (const auto* project :
         { "/projects/Song 1.rpp", "/other/Song 1.rpp", "/stems/Song #1.rpp", "/stems/Song 1.als" })
    {
        EXPECT_TRUE (folderFor (project).startsWith ("/stems/Quorvex FX/Song 1.")) << project;
        EXPECT_EQ (folderFor (project), folderFor (project));
        EXPECT_TRUE (folders.addIfNotAlreadyThere (folderFor (project)));
    }
}
