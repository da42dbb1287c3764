#pragma once
#include <algorithm>
#include <string>
#include <unordered_map>
#include <vector>

namespace kelo {

// Texts by key. keys() has them in the order in which they were last put. A key with an empty text keeps its
// place there, but containsKey() and getValue() treat it as missing.
class HashMap {
public:
    void put(std::string key, std::string value) {  // an existing key moves to the end
        remove(key);
        _values[key] = std::move(value);
        _order.push_back(std::move(key));
    }
    bool containsKey(const std::string& key) const { return getValue(key); }
    const std::string* getValue(const std::string& key) const {
        auto found = _values.find(key);
        return found == _values.end() || found->second.empty() ? nullptr : &found->second;
    }
    void remove(const std::string& key) {
        if (_values.erase(key)) _order.erase(std::find(_order.begin(), _order.end(), key));
    }
    std::size_t length() const { return _order.size(); }
    const std::vector<std::string>& keys() const { return _order; }

private:
    std::unordered_map<std::string, std::string> _values;
    std::vector<std::string> _order;
};

}  // namespace kelo
