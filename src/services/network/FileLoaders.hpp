#pragma once
#include "runtime/value/Xml.hpp"
#include "services/loads/CooldownURLLoader.hpp"

// Each object loads one whole file, and stays alive until the load has ended.

namespace kelo {

// Loads pictures and music from addresses that the servers name. In spite of the class's name the file is never run
// as code: the listener decodes it.
class ModuleLoader : public rt::Object {
public:
    ModuleLoader() : Object(rt::Lives::whileWaiting) {}
    void load(const std::string& url, std::uint64_t atMost = rt::http::LARGEST_PICTURE);
    const std::string& url() const { return _url; }

    rt::Signal<double, double> sigProgress;  // bytes so far and in all
    rt::Signal<rt::Bytes&> sigComplete;      // the listener may move the bytes away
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
    rt::Signal<LoadError> sigFailed;  // also when the file is no valid XML

private:
    void parse(CooldownURLLoader& loader);
};

}  // namespace kelo
