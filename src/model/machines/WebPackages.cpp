#include "model/machines/WebPackages.hpp"

#include "services/native/ToolsExtProxy.hpp"

namespace kelo {

Ref<WebPackage> WebPackage::game(const IMobileSlotModel& slot) {
    const SlotRelease release = slot.release();
    auto package = rt::make<WebPackage>();
    package->archiveUrl = slot.slotUrl();
    package->digestsUrl = slot.addresses->getTesselCheckSumUrl(release);
    package->archive = release.tesselZipFile();
    package->digests = release.tesselCheckSumFile();
    package->target = release.getTesselGameByVersion();
    package->root = tesselGamesDirectory();
    package->temporary = release.tesselSlotTempDirectory();
    package->complaint = "TESSEL GAME PROCESS ERROR";
    return package;
}

Ref<WebPackage> WebPackage::wrapper(const IMobileSlotModel& slot) {
    const SlotRelease release = slot.release();
    auto package = rt::make<WebPackage>();
    package->archiveUrl = slot.addresses->tesselWrapperFileUrl(release.wrapperVersion);
    package->digestsUrl = slot.addresses->tesselWrapperCheckSumUrl(release.wrapperVersion);
    package->archive = release.tesselWrapperFile();
    package->digests = release.tesselWrapperCheckSumFile();
    package->target = release.getTesselWrapperByVersion();
    package->root = tesselRootDirectory();
    package->temporary = package->archive;  // another wrapper may be on its way into the same folder
    package->complaint = "TESSEL WRAPPER PROCESS ERROR";
    return package;
}

// ---- WebPackagesProxy

void WebPackagesProxy::onRegister() {
    rt::Events& events = core().proxy<ToolsExtProxy>().tools->events;
    events.add(NxToolsEvent::TYPE_FILE_UNZIP, this, &WebPackagesProxy::unzipped);
    for (std::string_view outcome :
         {NxToolsEvent::TYPE_CHECKSUM_DIGEST_VALID, NxToolsEvent::TYPE_CHECKSUM_DIGEST_INVALID})
        events.add(outcome, this, &WebPackagesProxy::compared);
}

void WebPackagesProxy::add(Job job) {
    _jobs.push_back(std::move(job));
    if (_jobs.size() == 1) next();
}

void WebPackagesProxy::next() {
    if (_jobs.empty()) return;
    const Job& job = _jobs.front();
    if (!job.isPacked) return compare();
    core().proxy<ToolsExtProxy>().tools->unzipFile(job.package->archive.text(), job.package->root.text());
}

void WebPackagesProxy::unzipped(NxToolsEvent& event) {
    if (event.subtype == NxToolsEvent::SUBTYPE_PROGRESS || _jobs.empty()) return;
    event.subtype == NxToolsEvent::SUBTYPE_SUCCESS_UNZIP_DIR_PATH ? compare() : finish(false);
}

void WebPackagesProxy::compare() {
    const WebPackage& package = *_jobs.front().package;
    core().proxy<ToolsExtProxy>().tools->validateSha1ChecksumDigest(package.digests.text(),
                                                                    package.root.text());
}

void WebPackagesProxy::compared(NxToolsEvent& event) {
    finish(event.type == NxToolsEvent::TYPE_CHECKSUM_DIGEST_VALID);
}

void WebPackagesProxy::finish(bool isWhole) {
    if (_jobs.empty()) return;
    const Job job = std::move(_jobs.front());
    _jobs.pop_front();
    next();
    job.answered(isWhole);
}

}  // namespace kelo
