#include "Files/FolderReplacement.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (FolderReplacement, KeepsTheOnlyCopyUntilThereIsAnother)
{
    const TemporaryFolder folder;
    const auto target = folder.file ("Song");
    const auto aside = folder.file ("Song (old)");
    const auto replacement = folder.file ("Song (writing)");
    aside.getChildFile ("left by a failure").create();

    EXPECT_EQ (replaceFolder (target, replacement, aside), FolderReplacement::notPublished);
    EXPECT_TRUE (aside.getChildFile ("left by a failure").exists());

    replacement.getChildFile ("new").create();
    EXPECT_EQ (replaceFolder (target, replacement, aside), FolderReplacement::done);
    EXPECT_TRUE (target.getChildFile ("new").exists());
    EXPECT_FALSE (aside.exists());

    EXPECT_EQ (replaceFolder (target, replacement, aside), FolderReplacement::notPublished);
    EXPECT_TRUE (target.getChildFile ("new").exists());
}
