/*
 * Declares the requests that open a session, the answer that brings it, and an account status
 * query. The opening requests form a tree under SimpleDiscoveryRequest: a mobile branch that
 * splits by system, and three direct children with credentials of their own. None of them derives
 * from BaseRequest, so they have no Session field; DiscoverResult delivers one, in the same type
 * that BaseRequest carries.
 */
#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/record/Record.hpp"

// The discovery service, which opens a player's session. Names are the server's own.

namespace kelo {

struct LocaleVO : rt::Object {
    String Address, Country, CountryCodeIso3166, Region;
};

struct SimpleDiscoveryRequest : rt::Object {
    String PortalId, PlatformProfileId;
    int UtcTimeOffset = 0;
    String AcquisitionTag1, AcquisitionTag2, AcquisitionTag3, PartnerId;
    Date BirthDate;
    String Sex, AdId;
    int NumberOfFriendsPlaying = 0;
    String KeloRef;
    List<KeyValue> ViralActions;
    bool Fan = false;
    Date FanPageJoinDate;
    String OperatingSystem, ClientBuildVersion, TokenForBusiness, ClientFacebookGraphVersion, UtmCampaign,
        UtmSource, UtmMedium, UtmContent, Browser;
};

// AccessToken sits here and not in the root, which is why SignedDiscoveryRequest, outside this
// branch, declares its own.
struct BaseMobileDiscoveryRequest : SimpleDiscoveryRequest {
    Secret AccessToken;
    String DeviceId, GuestModePlatformProfileId, AdvertizerId;
    bool AdTrackingDisabled = false;
    String ReferralUrl, DeviceBrand, DeviceModel;
};

struct IosDiscoveryRequest : BaseMobileDiscoveryRequest {
    String MobileDevice, DeviceToken;
};

struct AndroidDiscoveryRequest : BaseMobileDiscoveryRequest {
    String DeviceType, DeviceRegistrationId;
};

struct HollinIosDiscoveryRequest : IosDiscoveryRequest {
    Secret Jws;
};

struct HollinAndroidDiscoveryRequest : AndroidDiscoveryRequest {
    Secret Jws;
};

struct SignedDiscoveryRequest : SimpleDiscoveryRequest {
    Secret SignedRequest, AccessToken;
};

// Has the Jws but none of the device fields; its mobile counterparts get those from
// BaseMobileDiscoveryRequest.
struct HollinDiscoveryRequest : SimpleDiscoveryRequest {
    Secret Jws;
};

struct SignatureAndHashDiscoveryRequest : SimpleDiscoveryRequest {
    String Signature, Hash;
};

struct DiscoverResult : BaseResponse {
    List<Value> AdvertiserUrls;
    List<KeyValue> AssetUrls;
    List<Value> HTTPHandlerUrls;
    List<KeyValue> Custom;
    String DefaultLanguage, DefaultRegion, HostName;
    Ref<LocaleVO> Locale;
    Ref<SessionVO> Session;
    bool IsNewUserProfile = false;
    String ThirdPartyId, PlatformProfileId;
};

struct GetAccountStatusRequest : BaseRequest {
    String CorvaneProfileId;
};

struct GetAccountStatusResponse : BaseResponse {
    // Separate from the inherited Status, which is text, and from ErrorCode.
    int AccountStatus = 0;
    String AccountStatusDescription;
};

void describeDiscoveryContracts();

}  // namespace kelo
