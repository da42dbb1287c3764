#include "services/console/ViralActions.hpp"

#include "services/console/Configuration.hpp"

namespace kelo {

ViralActions ViralActionsModel::getConvertedRequests() const {
    std::vector<Ref<Q9ViralActionVO>> converted;
    std::copy_if(appRequests.begin(), appRequests.end(), std::back_inserter(converted),
                 [](auto& request) { return request->status == Q9ViralActionStatus::CONVERTED; });
    return converted;
}

Ref<Q9ViralActionVO> ViralActionsModel::getConvertedStreamPost() const {
    for (const char* name : {Q9ExternalParameterName::OPEN_GIFT_ID, Q9ExternalParameterName::VIRAL_UTT})
        if (String id = launch[name]; !id.empty()) {
            auto post = rt::make<Q9ViralActionVO>();
            post->requestId = post->senderPlatformId = id;
            post->status = Q9ViralActionStatus::CONVERTED;
            post->type = Q9ViralChannelType::STREAM;
            return post;
        }
    return {};
}

List<KeyValue> ViralActionsModel::getActionsForDiscovery() const {
    std::vector<Ref<Q9ViralActionVO>> actions = appRequests;
    if (auto post = getConvertedStreamPost()) actions.push_back(post);
    std::vector<Ref<KeyValue>> pairs;
    for (const Ref<Q9ViralActionVO>& action : actions) {
        pairs.push_back(rt::make<KeyValue>());
        pairs.back()->Key = action->requestId;
        pairs.back()->Value = std::to_string(int(action->status));
    }
    return pairs;
}

}  // namespace kelo
