#pragma once
#include "runtime/value/Xml.hpp"
#include "services/loads/CooldownURLLoader.hpp"

// Loads of whole files, each by a loader of its own. They live until they have ended.

namespace kelo {

// Pictures and sounds that the servers name by their address. What arrives is data for a decoder, never code.
class ModuleLoader : public rt::Object {
public:
    ModuleLoader() : Object(rt::Lives::whileWaiting) {}
    void load(const std::string& url, std::uint64_t atMost = rt::http::LARGEST_PICTURE);
    const std::string& url() const { return _url; }

    rt::Signal<double, double> sigProgress;  // bytes so far and in all
    rt::Signal<rt::Bytes&> sigComplete;      // the listener may take them
    rt::Signal<LoadError> sigFailed;

protected:
    void onClose() override;

private:
    void failed(const LoadError& error);

    std::string _url;
    rt::Ref<CooldownURLLoader> _loader;
};

class XMLLoader : public rt::Object {
public:
    XMLLoader() : Object(rt::Lives::whileWaiting) {}
    void load(const std::string& url);

    rt::Signal<rt::Ref<rt::Xml>> sigComplete;
    rt::Signal<LoadError> sigFailed;  // also for what is no XML

private:
    void parse(CooldownURLLoader& loader);
};

}  // namespace kelo
