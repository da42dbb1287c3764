/*
 * Makes the discovery records known to the record runtime. The macros list the bases and own
 * fields of the structs, and describeDiscoveryContracts then adds the types, with a wire name
 * where they have one. It relies on describeEnvelopeContracts having run, because DiscoverResult
 * and the account status pair derive from BaseRequest or BaseResponse.
 */
#include "common/contracts/Discovery.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

// A field left out of its list still compiles but stays invisible to reflection. Inherited fields
// come through the base in the second argument, so they aren't listed again.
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
    // The wire name lacks the VO and has to be given by hand; describeNamed would use the class
    // name.
    rt::aliases().add<LocaleVO>("Locale");
    describeNamed<SimpleDiscoveryRequest, SignedDiscoveryRequest, HollinDiscoveryRequest,
                  SignatureAndHashDiscoveryRequest, DiscoverResult, GetAccountStatusRequest,
                  GetAccountStatusResponse>();
    // Needs SimpleDiscoveryRequest from the call above and is needed by the call below, so it has
    // to stay between them.
    describeAnonymous<BaseMobileDiscoveryRequest>();
    // The arguments are added from left to right: IosDiscoveryRequest is there before
    // HollinIosDiscoveryRequest, and the Android pair likewise.
    describeNamed<IosDiscoveryRequest, AndroidDiscoveryRequest, HollinIosDiscoveryRequest,
                  HollinAndroidDiscoveryRequest>();
}

}  // namespace kelo
