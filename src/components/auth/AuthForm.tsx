import Vexel, { useTranslateFunction, type VexelNode } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import './AuthForm.scss';

type OwnProps = { id: string; className?: string; children: VexelNode };

/** The column that contains each sign-in screen. */
const AuthForm = ({ id, className, children }: OwnProps) => {
  const { isRtl } = useTranslateFunction();

  return (
    <main id={id} className="custom-scroll">
      <div className={joinClassNames('auth-form', className)} dir={isRtl ? 'rtl' : undefined}>
        {children}
      </div>
    </main>
  );
};

export default AuthForm;
