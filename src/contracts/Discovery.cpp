#include "contracts/Discovery.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(LocaleVO, (), (Address, Country, CountryCodeIso3166, Region))
BOOST_DESCRIBE_STRUCT(SimpleDiscoveryRequest, (),
                      (PortalId, PlatformProfileId, UtcTimeOffset, AcquisitionTag1, AcquisitionTag2,
                       AcquisitionTag3, PartnerId, BirthDate, Sex, AdId, NumberOfFriendsPlaying, KeloRef,
                       ViralActions, Fan, FanPageJoinDate, OperatingSystem, ClientBuildVersion,
                       TokenForBusiness, ClientFacebookGraphVersion, UtmCampaign, UtmSource, UtmMedium,
                       UtmContent, Browser))
BOOST_DESCRIBE_STRUCT(BaseMobileDiscoveryRequest, (SimpleDiscoveryRequest),
                      (AccessToken, DeviceId, GuestModePlatformProfileId, AdvertizerId, AdTrackingDisabled,
                       ReferralUrl, DeviceBrand, DeviceModel))
BOOST_DESCRIBE_STRUCT(IosDiscoveryRequest, (BaseMobileDiscoveryRequest), (MobileDevice, DeviceToken))
BOOST_DESCRIBE_STRUCT(AndroidDiscoveryRequest, (BaseMobileDiscoveryRequest),
                      (DeviceType, DeviceRegistrationId))
BOOST_DESCRIBE_STRUCT(HollinIosDiscoveryRequest, (IosDiscoveryRequest), (Jws))
BOOST_DESCRIBE_STRUCT(HollinAndroidDiscoveryRequest, (AndroidDiscoveryRequest), (Jws))
BOOST_DESCRIBE_STRUCT(SignedDiscoveryRequest, (SimpleDiscoveryRequest), (SignedRequest, AccessToken))
BOOST_DESCRIBE_STRUCT(HollinDiscoveryRequest, (SimpleDiscoveryRequest), (Jws))
BOOST_DESCRIBE_STRUCT(SignatureAndHashDiscoveryRequest, (SimpleDiscoveryRequest), (Signature, Hash))
BOOST_DESCRIBE_STRUCT(DiscoverResult, (BaseResponse),
                      (AdvertiserUrls, AssetUrls, HTTPHandlerUrls, Custom, DefaultLanguage, DefaultRegion,
                       HostName, Locale, Session, IsNewUserProfile, ThirdPartyId, PlatformProfileId))
BOOST_DESCRIBE_STRUCT(GetAccountStatusRequest, (BaseRequest), (CorvaneProfileId))
BOOST_DESCRIBE_STRUCT(GetAccountStatusResponse, (BaseResponse), (AccountStatus, AccountStatusDescription))

void describeDiscoveryContracts() {
    rt::types().add<LocaleVO>();
    rt::types().add<SimpleDiscoveryRequest>();
    rt::types().add<BaseMobileDiscoveryRequest>();
    rt::types().add<IosDiscoveryRequest>();
    rt::types().add<AndroidDiscoveryRequest>();
    rt::types().add<HollinIosDiscoveryRequest>();
    rt::types().add<HollinAndroidDiscoveryRequest>();
    rt::types().add<SignedDiscoveryRequest>();
    rt::types().add<HollinDiscoveryRequest>();
    rt::types().add<SignatureAndHashDiscoveryRequest>();
    rt::types().add<DiscoverResult>();
    rt::types().add<GetAccountStatusRequest>();
    rt::types().add<GetAccountStatusResponse>();
}

void registerDiscoveryContracts() {
    rt::aliases().add<LocaleVO>("Locale");
    rt::aliases().add<SimpleDiscoveryRequest>();
    rt::aliases().add<IosDiscoveryRequest>();
    rt::aliases().add<AndroidDiscoveryRequest>();
    rt::aliases().add<HollinIosDiscoveryRequest>();
    rt::aliases().add<HollinAndroidDiscoveryRequest>();
    rt::aliases().add<SignedDiscoveryRequest>();
    rt::aliases().add<HollinDiscoveryRequest>();
    rt::aliases().add<SignatureAndHashDiscoveryRequest>();
    rt::aliases().add<DiscoverResult>();
    rt::aliases().add<GetAccountStatusRequest>();
    rt::aliases().add<GetAccountStatusResponse>();
}

}  // namespace kelo
