#include "Program/Updates.h"

#include "Frame/QvxMainView.h"

Updates::Updates (Services& servicesToUse, QvxMainView& viewToUse)
    : services (servicesToUse),
      view (viewToUse)
{
}

Updates::~Updates() = default;

void Updates::checkAtStart() {}

void Updates::checkNow()
{
    if (services.downloadAddress.isEmpty())
        view.aboutPanel.setUpdateNote (TRANS ("This build has no server to look for new versions."));
}
