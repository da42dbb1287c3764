#include "services/native/Register.hpp"
#include "runtime/record/Describe.hpp"
#include "services/native/ToolsRecords.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(LaunchedInfo, (),
                      (launchUri, letterkiteCallback, utmSource, utmCampaign, utmMedium, utmContent,
                       deepLinkPath))
BOOST_DESCRIBE_STRUCT(InstalledInfo, (), (installUri))
BOOST_DESCRIBE_STRUCT(ScreenDpiNative, (), (xdpi, ydpi))

void registerNative(rt::Core&) {
    rt::types().add<LaunchedInfo>();
    rt::types().add<InstalledInfo>();
    rt::types().add<ScreenDpiNative>();
}

}  // namespace kelo
