#include "features/lobby/ProcessMetaData.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/lobby/LobbySound.hpp"
#include "model/app/Features.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

namespace {

class EnableOrDisablePlusModeCommand : public rt::Simple<> {
    void run() override {
        const bool isOffered = !core().proxy<MetaDataProxy>().hasFlag(FlagTypes::PLUS_MODE_SUPPRESSED);
        core().proxy<FeaturesProxy>().setEnabled(Feature::PLUS_MODE, isOffered);
        if (!isOffered) core().proxy<VipProxy>().plusModeFeatureIsDisabled();
    }
};

class ProcessMetaDataBackgroundCommand : public rt::Simple<> {
    void run() override {
        const LobbyMetaData& lobby = *core().proxy<MetaDataProxy>().metaData();
        if (Value colour = lobby.getGlobalStyleValue(FlagTypes::STYLE_LOBBY_BG_COLOUR); !colour.isAbsent())
            send(NotesBackground::UPDATE_BACKGROUND_COLOUR, hashToUint(colour.toText()));
        const char* address = core().proxy<MobileSessionProxy>().useGameControl() ? "url" : "100%";
        for (auto& [style, note] :
             {std::pair{FlagTypes::STYLE_LOBBY_BG_TILE, NotesBackground::UPDATE_BACKGROUND_TILE},
              {FlagTypes::STYLE_LOBBY_BG_LEFT, NotesBackground::UPDATE_BACKGROUND_LEFT},
              {FlagTypes::STYLE_LOBBY_BG_RIGHT, NotesBackground::UPDATE_BACKGROUND_RIGHT},
              {FlagTypes::STYLE_LOBBY_BG_CENTRE, NotesBackground::UPDATE_BACKGROUND_CENTRE}})
            if (Value picture = lobby.getGlobalStyleValue(style); !picture.isAbsent())
                send(note, picture[address].toText());
    }
};

class MobileProcessUpdatedMetaDataMacroCommand : public rt::Macro {
    void init() override {
        steps<EnableOrDisablePlusModeCommand, ProcessSlotModelsCommand, ProcessMetaDataBackgroundCommand,
              ProcessMetaDataMusicCommand, UpdateBonusAllocationDetailsCommand>();
    }
};

}  // namespace

void bindMetaData(rt::Core& core) {
    core.bind<MobileProcessUpdatedMetaDataMacroCommand>(NotesMetaData::PROCESS_UPDATED_METADATA);
}

}  // namespace kelo
