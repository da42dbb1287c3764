/*
 * Writes small tables into a fresh folder, reads them with readSlots and joins what each slot
 * offers into one string, so that the order is checked too. The folders engine and shared only
 * lend rows to the others and do not come back as slots, which is why at(0) is the slot called
 * own.
 */
#include "assetc/Slot.hpp"

#include "Folder.hpp"

namespace assetc {
namespace {

// The engine's bar and spin are 9 by 9 and in set b, so a size of 4 in a result marks a texture as
// the slot's own.
class SlotTest : public FolderTest {
protected:
    SlotTest() { write("slots/engine/textures.tsv", "b\tbar\tboth\t9\t9\t-\nb\tspin\tboth\t9\t9\t-\n"); }
};

TEST_F(SlotTest, OneFolderMakesAPackageForEachMachineOfItsTable) {
    write("slots/shared/machines.tsv",
          "id\tanimal\tcolour\nbear\tBear\tred\nfox\tFox\tblue\nowl\tOwl\tgold\n");
    // $1 ties the second braces to the choice made in the first: for bear, Bear1 takes its colour
    // red and Bear2 takes black.
    write("slots/shared/textures.tsv", "a\t<animal>{1,2}\tboth\t4\t4\t-\tfill=$1{<colour>,black}\n");
    // The fox has a game of its own.
    write("slots/fox/textures.tsv", "a\tVixen\tboth\t4\t4\t-\tfill=white\n");

    std::string found;
    for (const Slot& slot : readSlots(folder)) {
        found += slot.id;
        for (const Texture& texture : slot.textures("phone"))
            if (texture.set == "a") found += ' ' + texture.name + '=' + texture.arguments.at("fill");
        found += '\n';
    }
    EXPECT_EQ(found, "bear Bear1=red Bear2=black\nfox Vixen=white\nowl Owl1=gold Owl2=black\n");
    // No column of machines.tsv is called animla. Slot 0 is bear, which has no textures of its own
    // and so uses this shared table.
    write("slots/shared/textures.tsv", "a\t<animla>\tboth\t4\t4\n");
    EXPECT_EQ(faultOf([&] { readSlots(folder)[0].textures("phone"); }),
              "textures.tsv:1: animla: stands for nothing");
}

TEST_F(SlotTest, WhatAGameLacksIsTheEngines) {
    write(
        "slots/engine/elements.tsv",
        "IBar\ttexture\tBackground\tbar\nIBar\tbutton\tSpin\tspin||spin\nIBar\tbutton\tFreeSpin\tfreespin\n");
    write("slots/engine/sounds.tsv", "click\t-\t1\t-3\tbell:A4\n");
    write("slots/engine/copy.tsv", "EN\tWIN\tWin!\nEN\tLUCK\tGood luck!\n");
    write("slots/own/textures.tsv", "a\tspin\tboth\t4\t4\t-\na\twood\tboth\t4\t4\t-\n");
    write("slots/own/elements.tsv", "IBar\ttexture\tBackground\twood\n");
    write("slots/own/copy.tsv", "EN\tWIN\tYou win!\n");

    const Slot slot = readSlots(folder).at(0);
    std::string found;
    // The slot's spin replaces the engine's by name although their sets differ, and the engine's
    // bar follows after the slot's own textures.
    for (const Texture& texture : slot.textures("phone"))
        found += texture.name + std::to_string(texture.part.size.width) + ' ';
    // Cells 2 and 3 hold the element's name and its texture. FreeSpin drops out because neither
    // table has a texture called freespin.
    for (const Row& row : slot.elements("phone")) found += row.cells[2] + '=' + row.cells[3] + ' ';
    for (const Sound& sound : slot.sounds()) found += sound.id + ' ';
    for (const Row& row : slot.copy()) found += row.cells[2];
    EXPECT_EQ(found, "spin4 wood4 bar9 Background=wood Spin=spin||spin click You win!Good luck!")
        << "nothing shows free spins, so there is no button for them";
}

TEST_F(SlotTest, ARowThatLacksAColumnIsAFault) {
    write("slots/own/textures.tsv", "a\tspin\tboth\t4\t4\t-\n");
    // LUCK is followed by a space instead of a tab, so the second row has only two columns.
    write("slots/own/copy.tsv", "EN\tWIN\tYou win!\nEN\tLUCK Good luck!\n");
    write("slots/own/elements.tsv", "IBar\ttexture\tspin\n");
    // Reading the slots does not yet fail on the short rows. Each fault appears when its table is
    // asked for.
    const Slot slot = readSlots(folder).at(0);
    EXPECT_EQ(faultOf([&] { slot.copy(); }),
              "copy.tsv:2: EN: has 2 columns instead of 3 (tabs separate them)");
    EXPECT_EQ(faultOf([&] { slot.elements("phone"); }),
              "elements.tsv:1: IBar: has 3 columns instead of 4 (tabs separate them)");
}

}  // namespace
}  // namespace assetc
