/*
 * Wraps the content of a sign-in screen in a shared column, and puts a notice above it while
 * isAccountLost is set. The flag comes from the global state, so the screens don't have to pass it
 * on.
 */
import Vexel, { useTranslateFunction, type VexelNode } from '../../framework';
import { withGlobal } from '../../global';
import { joinClassNames } from '../../shared/classNames';
import './AuthForm.scss';

/**
 * The id goes to the outer main element, not to the column. CountryCodeInput looks up
 * "auth-phone-number-form" to scroll it, so the two must agree.
 */
type OwnProps = { id: string; className?: string; children: VexelNode };

type StateProps = { isAccountLost?: boolean };

/** The column that contains each sign-in screen. */
const AuthForm = ({ id, className, children, isAccountLost }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  return (
    <main id={id} className="custom-scroll">
      <div className={joinClassNames('auth-form', className)} dir={translate.isRtl ? 'rtl' : undefined}>
        {isAccountLost && (
          <p className="reason" role="status">
            {translate(
              'You have to log in again, because this browser has deleted the data that your passcode protects.',
            )}
          </p>
        )}
        {children}
      </div>
    </main>
  );
};

export default withGlobal<OwnProps>(({ isAccountLost }): StateProps => ({ isAccountLost }))(AuthForm);
