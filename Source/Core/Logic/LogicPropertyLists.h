#pragma once

#include <string>

/** The small files beside "ProjectData", which are the same for every project. */
namespace tarnik
{

/** The bytes of "MetaData.plist". */
std::string logicMetaData();

/** The bytes of "ProjectInformation.plist". */
std::string logicProjectInformation();

} // namespace tarnik
