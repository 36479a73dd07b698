#pragma once

#include "Shelf/VersionBuilder.h"

/** Builds versions from the choices and puts them on the shelf. */
class ShelfRebuild
{
public:
    ShelfRebuild (Song& song,
                  Choices& choices,
                  QvxMainView& view,
                  TemplateMenu& templateMenu,
                  VersionShelf& shelf,
                  VersionBuilder& builder);

    /** Builds a whole new shelf. */
    void rebuildVersions();

    /** Builds one version with the chosen depth of the breakdowns, and shows it. */
    void buildProposal();

    /** Builds the versions of a stored shelf and shows it in place of the present one. Its cards have all but the versions. */
    void restoreShelf (ShelfState stored);

    /** Remembers the shown card, so that the next rebuild shows it again. */
    void markShownCardForReselect (bool afterTemplateEdit);

    /** Templates whose sections were changed since the last rebuild. */
    juce::StringArray editedTemplateKeys;

    int getDistinctVersionCount() const { return distinctVersionCount; }
    int getBuildCount() const { return buildCount; }

private:
    void dropStaleHandPlan (const juce::String& templateKey);

    void buildCards();
    void cardsFromVariants();
    int placeAfterRebuild (const std::optional<ReselectRequest>& reselect);
    bool isTemplateKnown (const juce::String& key) const; ///< it may have been deleted since

    Song& song;
    Choices& choices;
    QvxMainView& view;
    TemplateMenu& templateMenu;
    VersionShelf& shelf;
    VersionBuilder& builder;

    std::optional<ReselectRequest> pendingReselect;
    int distinctVersionCount = 0;
    int buildCount = 0;
};
