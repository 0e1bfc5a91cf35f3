// Shows a spinning wheel and covers all buttons, as long as the game waits for an answer, for example from a server.
//
//     const PanelConnecting::Waiting waits(Texts::Get("k_CONNECT_STATS"));
//     LeaguePromo::SendContactDetails(league, details, PanelConnecting::WithOverlay(answer));
#pragma once

#include "engine/data/Texts.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/PanelBase.h"

#include <memory>

class Label;
class Scene;
enum class LoadMode : int;

class PanelConnecting : public PanelBase
{
public:
    /// The panel is shown until this object is destroyed, End() is called, or the scene changes. So it can't stay for
    /// ever if an answer never comes. If there are several objects, the text of the newest one is shown.
    class Waiting
    {
    public:
        explicit Waiting(std::string text); // `text` may be empty
        ~Waiting() { End(); }
        Waiting(const Waiting&) = delete;
        Waiting& operator=(const Waiting&) = delete;
        void End();

    private:
        friend PanelConnecting;
        const std::string m_text;
    };
    /// Wraps a callback, so that the player waits until it is called, or until all copies of it are destroyed. Popups
    /// that the answer opens come before the popup from which the request came.
    template <class Answer> static auto WithOverlay(Answer answer, std::string text = Texts::Get("k_CONNECT_MISC"))
    {
        return [answer, waits = std::make_shared<Waiting>(std::move(text)),
                pressed = Ref(UiPointer::Handling())](const auto&... told) {
            waits->End();
            UiPointer::HandleFor(pressed, [&] { answer(told...); });
        };
    }
    static bool IsNeeded() { return !m_waiting.empty(); } // for tests

    Ref<SceneObject> objAnim;
    Ref<Label> labelConnect;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;

private:
    // everything for which the game is waiting, the newest last
    static inline auto& m_waiting = *new std::vector<const Waiting*>;
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    void OnSceneLoaded(Scene& scene, LoadMode mode);
    void Refresh();
    Routine HideAfterFrame();
};
